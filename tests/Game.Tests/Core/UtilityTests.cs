using System.Text;

namespace Stonewake.Game.Tests.Core;

public sealed class UtilityTests : IDisposable
{
    private readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("en", "1,234.5 1.23M -1.5K 999 1.5 KB 2,048 B +25% -0.5% 125%")]
    [InlineData("de", "1.234,5 1,23M -1,5K 999 1,5 KB 2.048 B +25% -0,5% 125%")]
    public void Numbers_are_written_as_the_language_does(string language, string expected)
    {
        TranslationsManager.Instance.setLanguageFromISOStringNoUI(language, persist: false);
        Assert.Equal(expected,
            string.Join(' ', StringUtils.FormatNumber(1234.5, 2), StringUtils.FormatBigNumber(1234567),
                StringUtils.FormatBigNumber(-1500, 0), StringUtils.FormatBigNumber(999),
                StringUtils.FormatFileSize(1536), StringUtils.FormatFileSize(2048, largest: StringUtils.FileSizePrecision.B),
                StringUtils.MultiplierToPercentageIncrease(1.25, sign: true),
                StringUtils.MultiplierToPercentageIncrease(0.995, sign: true), StringUtils.MultiplierToPercentage(1.25)));
    }

    [Theory]
    [InlineData(StringUtils.PathFormat.PROJECT_ROOT, "Assets/UI/Icons.xml")]
    [InlineData(StringUtils.PathFormat.RESOURCES_ROOT_WITHOUT_EXTENSION, "UI/Icons")]
    [InlineData(StringUtils.PathFormat.FILENAME_WITH_EXTENSION, "Icons.xml")]
    public void A_file_is_named_as_others_know_it(StringUtils.PathFormat format, string expected) =>
        Assert.Equal(expected, StringUtils.FormatPath(Path.Combine(game.World.Assets.Folder.Root, "UI", "Icons.xml"), format));

    [Fact]
    public void A_routine_waits_while_it_is_paused_and_ends_when_it_is_stopped()
    {
        var steps = 0;
        var routine = GameContext.SharedInstance.AddMainComponent<ResourceLoader>().StartCoroutineEx(Count());
        game.Host.RunSeconds(0.1);
        routine.Paused = true;
        var before = steps;
        game.Host.RunSeconds(0.1);
        Assert.Equal(before, steps);
        routine.Paused = false;
        game.Host.RunSeconds(0.1);
        Assert.True(steps > before);
        routine.Stop();
        before = steps;
        game.Host.RunSeconds(0.1);
        Assert.Equal((before, true), (steps, routine.Finished));

        IEnumerator<Wait?> Count()
        {
            while (true)
            {
                steps++;
                yield return null;
            }
        }
    }

    [Fact]
    public void Many_files_lie_in_one()
    {
        var folder = Directory.CreateTempSubdirectory().FullName;
        try
        {
            Write("header", ("hello", 0, 5), ("world", 5, 6));
            File.WriteAllText(Path.Combine(folder, "data"), "hello world");
            using (var files = new BinaryHeaderFile(folder, "header", "data"))
            {
                Assert.Equal((" world", null), (Encoding.UTF8.GetString(files.GetBinaryFile("world")!), files.GetBinaryFile("moon")));
                Assert.Equal(["hello", "world"], files.GetFileNames());
            }
            Write("header", ("world", 5, 60));
            Assert.Throws<InvalidDataException>(() => new BinaryHeaderFile(folder, "header", "data"));
            File.WriteAllBytes(Path.Combine(folder, "header"), [2, 0, 0, 0, 1]);
            Assert.Throws<InvalidDataException>(() => new BinaryHeaderFile(folder, "header", "data"));
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }

        void Write(string file, params (string Name, long Offset, long Size)[] entries)
        {
            using var header = new BinaryWriter(File.Create(Path.Combine(folder, file)));
            header.Write(entries.Length);
            foreach (var (name, offset, size) in entries)
            {
                header.Write(name);
                header.Write(offset);
                header.Write(size);
            }
        }
    }
}
