using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Stonewake.Analysers;

/// <summary>A destroyed engine object equals null, but only operators know it. This refuses the forms that look past them.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class DestroyedObjectAnalyser : DiagnosticAnalyzer
{
    private const string Root = "Stonewake.Engine.Objects.EngineObject";

    private static readonly DiagnosticDescriptor Rule = new(
        "SW0001", "Null test that misses destroyed objects", "'{0}' takes a destroyed {1} for a living one: compare with == null or ask Exists()",
        "Correctness", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Rule];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(start =>
        {
            if (start.Compilation.GetTypeByMetadataName(Root) is not { } root) return;
            start.RegisterOperationAction(c => Check(c, root, "?.", ((IConditionalAccessOperation)c.Operation).Operation), OperationKind.ConditionalAccess);
            start.RegisterOperationAction(c => Check(c, root, "??", ((ICoalesceOperation)c.Operation).Value), OperationKind.Coalesce);
            start.RegisterOperationAction(c => Check(c, root, "??=", ((ICoalesceAssignmentOperation)c.Operation).Target), OperationKind.CoalesceAssignment);
            start.RegisterOperationAction(c =>
            {
                var test = (IIsPatternOperation)c.Operation;
                if (AsksForNull(test.Pattern)) Check(c, root, "is", test.Value);
            }, OperationKind.IsPattern);
        });
    }

    private static bool AsksForNull(IPatternOperation pattern) => pattern switch
    {
        INegatedPatternOperation not => AsksForNull(not.Pattern),
        IConstantPatternOperation constant => constant.Value.ConstantValue is { HasValue: true, Value: null },
        IRecursivePatternOperation braces => SymbolEqualityComparer.Default.Equals(braces.MatchedType, braces.InputType),
        _ => false,
    };

    private static void Check(OperationAnalysisContext context, INamedTypeSymbol root, string form, IOperation value)
    {
        for (var type = value.Type; type is not null; type = type.BaseType)
        {
            if (!SymbolEqualityComparer.Default.Equals(type, root)) continue;
            context.ReportDiagnostic(Diagnostic.Create(Rule, context.Operation.Syntax.GetLocation(), form, value.Type!.Name));
            return;
        }
    }
}
