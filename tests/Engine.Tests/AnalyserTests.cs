using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;
using Stonewake.Analysers;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Tests;

public sealed class AnalyserTests
{
    [Theory]
    [InlineData("thing is null", 1)]
    [InlineData("thing is not null", 1)]
    [InlineData("thing is { }", 1)]
    [InlineData("thing?.Name == text", 1)]
    [InlineData("(thing ?? other) == other", 1)]
    [InlineData("thing == null", 0)]
    [InlineData("thing.Exists()", 0)]
    [InlineData("text is null", 0)]
    [InlineData("text?.Length > 0", 0)]
    public async Task Only_null_tests_on_engine_objects_are_refused(string test, int expected) =>
        Assert.Equal(expected,
            await Findings(new DestroyedObjectAnalyser(), $"static bool M(SceneObject? thing, SceneObject? other, string? text) => {test};"));

    [Theory]
    [InlineData("static int count;", 1)]
    [InlineData("static int Count { get; set; }", 1)]
    [InlineData("static event System.Action? Told; static void M() => Told?.Invoke();", 1)]
    [InlineData("static readonly List<int> seen = []; static void M() => seen.Add(1);", 1)]
    [InlineData("static Dictionary<int, int> Seen { get; } = []; static void M() => Seen[1] = 2;", 1)]
    [InlineData("static readonly int[] counts = [0]; static void M() => counts[0]++;", 1)]
    [InlineData("static readonly PerWorld<int> count = new(); static void M() => count.Value++;", 0)]
    [InlineData("static readonly List<int> primes; static C() { primes = []; primes.Add(2); }", 0)]
    [InlineData("static List<int> Fresh => []; static void M() => Fresh.Add(1);", 0)]
    public async Task Statics_that_change_are_refused(string members, int expected) =>
        Assert.Equal(expected, await Findings(new StaticValueAnalyser(), members));

    private static async Task<int> Findings(DiagnosticAnalyzer analyser, string members)
    {
        var source = $"using System.Collections.Generic; using Stonewake.Engine.Objects; using Stonewake.Engine.Scenes; class C {{ {members} }}";
        var platform = ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator);
        var compilation = CSharpCompilation.Create("sample", [CSharpSyntaxTree.ParseText(source)],
            platform.Append(typeof(SceneObject).Assembly.Location).Distinct().Select(path => MetadataReference.CreateFromFile(path)),
            new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary, nullableContextOptions: NullableContextOptions.Enable));
        Assert.DoesNotContain(compilation.GetDiagnostics(), found => found.Severity == DiagnosticSeverity.Error);
        return (await compilation.WithAnalyzers([analyser]).GetAnalyzerDiagnosticsAsync()).Length;
    }
}
