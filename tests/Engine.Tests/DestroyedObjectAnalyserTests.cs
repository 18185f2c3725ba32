using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;
using Stonewake.Analysers;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Tests;

public sealed class DestroyedObjectAnalyserTests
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
    public async Task Only_null_tests_on_engine_objects_are_refused(string test, int expected)
    {
        var source = $$"""
            using Stonewake.Engine.Objects;
            static class C { static bool M(SceneObject? thing, SceneObject? other, string? text) => {{test}}; }
            """;
        var platform = ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator);
        var compilation = CSharpCompilation.Create("sample", [CSharpSyntaxTree.ParseText(source)],
            platform.Append(typeof(SceneObject).Assembly.Location).Distinct().Select(path => MetadataReference.CreateFromFile(path)),
            new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary, nullableContextOptions: NullableContextOptions.Enable));
        Assert.DoesNotContain(compilation.GetDiagnostics(), found => found.Severity == DiagnosticSeverity.Error);
        var found = await compilation.WithAnalyzers([new DestroyedObjectAnalyser()]).GetAnalyzerDiagnosticsAsync();
        Assert.Equal(expected, found.Length);
    }
}
