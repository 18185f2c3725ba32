using System.Diagnostics;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Models;

var folder = AssetFolder.Find();
var builder = new ModelBuilder(folder);
var files = Directory.GetFiles(folder.Root + "Scene/Creatures", "*.creature", SearchOption.AllDirectories).Order().Select(f => Path.ChangeExtension(Path.GetRelativePath(folder.Root, f), null)).ToArray();
var best = files.ToDictionary(f => f, f => (1e9, ""));
for (var round = 0; round < 8; round++)
    foreach (var file in files)
    {
        var watch = Stopwatch.StartNew();
        var built = builder.Build(ModelRecipe.Load(folder, file)!);
        var t = watch.Elapsed.TotalMilliseconds;
        if (t < best[file].Item1) best[file] = (t, $"v {built.Meshes.Sum(m=>m.ToMesh([]).Positions.Length)}");
    }
foreach (var (f, (t, s)) in best.OrderByDescending(b => b.Value.Item1)) Console.WriteLine($"{f,-45} {t,6:0.0} ms {s}");
Console.WriteLine(best.Values.Average(v => v.Item1));
