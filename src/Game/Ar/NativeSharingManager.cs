using System.Globalization;

namespace Stonewake.Game.Ar;

/// <summary>A platform's way to hand something to other programs.</summary>
public interface ISystemSharing
{
    /// <param name="files">Paths with ";" between them.</param>
    /// <param name="chooser">Above the programs among which the player chooses.</param>
    /// <returns>Where the files are now; null if the player decides that elsewhere.</returns>
    /// <exception cref="IOException">There is no room for them.</exception>
    string? NativeSharingManager_ShareContent(string subject, string body, string files, string url, string mimeType, bool showChooser, string chooser);
}

/// <summary>Hands pictures over to the player.</summary>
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

    public static NativeSharingManager SharedInstance => SingletonManager.Get<NativeSharingManager>();

    /// <summary>Whoever brings another system sets it.</summary>
    public ISystemSharing System { get; set; } = new PicturesFolder();

    public string? Share(ShareContentConfig content) => System.NativeSharingManager_ShareContent(content.m_strSubject, content.m_strBody,
        string.Join(';', content.m_strFilePaths), content.m_strURL, content.m_strMimeType, content.m_bShowChooser, content.m_strChooserText);
}

/// <summary>On a desktop pictures go into "Stonewake" among the player's own.</summary>
internal sealed class PicturesFolder : ISystemSharing
{
    private const string Folder = "Stonewake";

    public string? NativeSharingManager_ShareContent(string subject, string body, string files, string url, string mimeType, bool showChooser, string chooser)
    {
        var folder = Directory.CreateDirectory(Path.Combine(DeviceUtilsManager.SharedInstance.GetPicturesFolder(), Folder)).FullName;
        // A player's own folder may have such a sign in its name.
        foreach (var file in File.Exists(files) ? [files] : files.Split(';', StringSplitOptions.RemoveEmptyEntries)) Copy(file, folder);
        return folder;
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
