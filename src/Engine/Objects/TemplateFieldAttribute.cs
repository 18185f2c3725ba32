namespace Stonewake.Engine.Objects;

/// <summary>Marks a field or property of a component that templates may set and that copies take over.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class TemplateFieldAttribute : Attribute;
