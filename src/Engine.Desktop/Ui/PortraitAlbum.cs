/*
 * Stores portraits as PNG files in a cache folder that is named after the program module's id and
 * the newest write time of the recipe files. A change of either leads to a new, empty folder. The
 * folder is found on the first use by Find or Keep, and the folders of other versions are deleted
 * on that occasion.
 */
using Stonewake.Engine.Assets;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Models;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>Keeps portraits on disk until a recipe or the program changes: building a model for one takes a hundred times longer than reading it.</summary>
internal sealed class PortraitAlbum(World world)
{
    private readonly Lazy<string> folder = new(() =>
    {
        // Without recipe files the newest time is 0, where Max alone would throw.
        var newest = Directory.EnumerateFiles(Path.Combine(world.Assets.Folder.Root, "Scene"), "*" + ModelRecipe.FileEnding + "*", SearchOption.AllDirectories)
            .Select(file => File.GetLastWriteTimeUtc(file).Ticks).DefaultIfEmpty().Max();
        var version = $"{typeof(ModelPortrait).Module.ModuleVersionId:N}-{newest:x}";
        var all = Path.Combine(world.Device.CacheFolder, "Portraits");
        if (Directory.Exists(all))
            foreach (var old in Directory.GetDirectories(all).Where(old => Path.GetFileName(old) != version))
            {
                // Another program may hold one of them. The next start clears it up.
                try { Directory.Delete(old, recursive: true); }
                catch (Exception error) when (error is IOException or UnauthorizedAccessException) { }
            }
        return Directory.CreateDirectory(Path.Combine(all, version)).FullName;
    });

    /// <summary>
    /// Null means that the portrait is missing or unreadable; either way it has to be taken again.
    /// </summary>
    public Picture? Find(string model)
    {
        try { return File.Exists(FileOf(model)) ? PngFile.Read(File.ReadAllBytes(FileOf(model))) : null; }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException) { return null; }
    }

    public void Keep(string model, Picture picture)
    {
        try
        {
            var file = FileOf(model);
            var written = PngFile.Write(picture);
            if (!SpareRoom.Has(folder.Value, written.Length)) return;
            // Written under another name and moved afterwards, so that a write that breaks off
            // leaves no half picture under the name that Find reads.
            File.WriteAllBytes(file + ".new", written);
            File.Move(file + ".new", file, overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { world.Log.Warning($"A portrait cannot be kept: {error.Message}"); }
    }

    /// <summary>
    /// Slashes become underscores, which keeps the files in one flat folder: "A/B" is stored as
    /// "A_B.png".
    /// </summary>
    private string FileOf(string model) => Path.Combine(folder.Value, model.Replace('/', '_') + ".png");
}
