using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Stonewake.Analysers;

/// <summary>A static that changes is shared by games that run side by side, and outlives a restart. This refuses it.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class StaticValueAnalyser : DiagnosticAnalyzer
{
    private static readonly ImmutableHashSet<string> Changes =
    [
        "Add", "AddRange", "AddFirst", "AddLast", "AddOrUpdate", "Append", "Clear", "Dequeue",
        "Enqueue", "ExceptWith", "GetOrAdd", "Insert", "InsertRange", "IntersectWith", "Pop", "Push",
        "Remove", "RemoveAll", "RemoveAt", "RemoveFirst", "RemoveLast", "RemoveRange", "RemoveWhere",
        "Reverse", "Sort", "TryAdd", "TryDequeue", "TryPop", "TryRemove", "UnionWith",
    ];

    private static readonly DiagnosticDescriptor Rule = new(
        "SW0002", "Static value that changes", "'{0}' changes and is shared by every game in the process: make it a PerWorld<T>",
        "Correctness", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [Rule];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterSymbolAction(static c =>
        {
            foreach (var member in ((INamedTypeSymbol)c.Symbol).GetMembers())
                if (member is IFieldSymbol { IsStatic: true, IsConst: false, IsReadOnly: false } field)
                    Report(c.ReportDiagnostic, field.AssociatedSymbol ?? field, member.Locations[0]);
                else if (member is IEventSymbol { IsStatic: true, AddMethod.IsImplicitlyDeclared: true })
                    Report(c.ReportDiagnostic, member, member.Locations[0]);
        }, SymbolKind.NamedType);
        context.RegisterOperationAction(static c =>
        {
            var call = (IInvocationOperation)c.Operation;
            if (Changes.Contains(call.TargetMethod.Name) && IsCollection(call.TargetMethod.ContainingType)) Check(c, call.Instance);
        }, OperationKind.Invocation);
        context.RegisterOperationAction(static c => Check(c, HolderOf(((IAssignmentOperation)c.Operation).Target)),
            OperationKind.SimpleAssignment, OperationKind.CompoundAssignment, OperationKind.CoalesceAssignment);
        context.RegisterOperationAction(static c => Check(c, HolderOf(((IIncrementOrDecrementOperation)c.Operation).Target)),
            OperationKind.Increment, OperationKind.Decrement);
    }

    private static bool IsCollection(INamedTypeSymbol type) =>
        type.ContainingNamespace.ToDisplayString().StartsWith("System.Collections", System.StringComparison.Ordinal);

    private static IOperation? HolderOf(IOperation target) => target switch
    {
        IArrayElementReferenceOperation element => element.ArrayReference,
        IPropertyReferenceOperation { Property.IsIndexer: true } entry => entry.Instance,
        _ => null,
    };

    /// <summary>A static constructor may fill what it makes.</summary>
    private static void Check(OperationAnalysisContext context, IOperation? changed)
    {
        var holder = changed switch
        {
            IFieldReferenceOperation { Field: { IsStatic: true, IsReadOnly: true } field } => field,
            IPropertyReferenceOperation { Property: { IsStatic: true, SetMethod: null } property } when HasField(property) => property,
            _ => (ISymbol?)null,
        };
        if (holder is not null && context.ContainingSymbol is not IMethodSymbol { MethodKind: MethodKind.StaticConstructor })
            Report(context.ReportDiagnostic, holder, context.Operation.Syntax.GetLocation());
    }

    private static bool HasField(IPropertySymbol property) =>
        property.ContainingType.GetMembers().OfType<IFieldSymbol>().Any(field => SymbolEqualityComparer.Default.Equals(field.AssociatedSymbol, property));

    private static void Report(System.Action<Diagnostic> report, ISymbol symbol, Location place) => report(Diagnostic.Create(Rule, place, symbol.Name));
}
