using System.Globalization;

namespace Stonewake.Game.Ar;

/// <summary>Hands pictures over to the player: into "Stonewake" among his own.</summary>
public sealed class NativeSharingManager
{
    public sealed class ShareContentConfig
    {
        public string m_strSubject { get; set; } = "";
        public string m_strBody { get; set; } = "";
        public List<string> m_strFilePaths { get; set; } = [];
        public string m_strURL { get; set; } = "";
        public string m_strMimeType { get; set; } = "image/*";
        public bool m_bShowChooser { get; set; } = true;
        public string m_strChooserText { get; set; } = "Select sharing app";
    }

    private const string Folder = "Stonewake";

    public static NativeSharingManager SharedInstance => SingletonManager.Get<NativeSharingManager>();

    /// <summary>Where the files are now; none if the folder or the disk refuses them.</summary>
    public string? Share(ShareContentConfig content)
    {
        try
        {
            var folder = Directory.CreateDirectory(Path.Combine(World.Current.Device.PicturesFolder, Folder)).FullName;
            foreach (var file in content.m_strFilePaths) Copy(file, folder);
            return folder;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            World.Current.Log.Warning("A picture could not be kept: " + error.Message);
            return null;
        }
    }

    /// <summary>Under a name that no other file has.</summary>
    private static void Copy(string file, string folder)
    {
        var name = Folder + " " + World.Current.Clock.UtcNow.ToLocalTime().ToString("yyyy-MM-dd HH.mm.ss", CultureInfo.InvariantCulture);
        for (var i = 1; ; i++)
        {
            var target = Path.Combine(folder, name + (i == 1 ? "" : FormattableString.Invariant($" ({i})")) + Path.GetExtension(file));
            if (File.Exists(target)) continue;
            File.Copy(file, target);
            return;
        }
    }
}
