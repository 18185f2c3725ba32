/*
 * Times the two steps from the content folder to usable records: reading the tables, and turning
 * them into typed records. MakeRecords reads the folder once outside the measured action, so its
 * figure holds no file access.
 */
using System.Reflection;
using Stonewake.Rules.Definitions;

namespace Stonewake.Benchmarks;

internal static class ContentFigures
{
    private static readonly string Folder = Path.Combine(AssetFolder.Find().Root, "Content");

    public static IEnumerable<Figure> All => [new("loading all content tables", "ms", Load), new("making records of all content tables", "ms", MakeRecords)];

    private static double Load() => Figure.Milliseconds(1, static () => DefinitionTables.ReadFolder(Folder));

    private static double MakeRecords()
    {
        var tables = DefinitionTables.ReadFolder(Folder);
        var make = typeof(DefinitionTables).GetMethod(nameof(DefinitionTables.Table))!;
        // Finds the record types by their TableAttribute and binds Table<T> for each to this one
        // set of tables. Reflection is done here, ahead of the timing, so that the rounds call
        // ready delegates.
        var records = new[] { typeof(DefinitionTables), typeof(ContentManager) }.SelectMany(static type => type.Assembly.GetTypes())
            .Where(static type => type.IsDefined(typeof(TableAttribute), inherit: false))
            .Select(type => make.MakeGenericMethod(type).CreateDelegate<Func<object>>(tables)).ToArray();
        return Figure.Milliseconds(1, () =>
        {
            // Without this, later rounds could be handed the records of the round before instead
            // of making them.
            tables.ForgetRecords();
            foreach (var read in records) read();
        });
    }
}
