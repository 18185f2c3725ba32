namespace Stonewake.Engine.Objects;

/// <summary>A field that is filled just before OnCreated with the object of this name, or with the component on it, found
/// at or below the component's own object; inactive ones count too. A field whose type ends with "?" stays null if its template
/// has no such part. All others are never null: an inert one takes the place of a missing one, and the log says where it is missing.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class PartAttribute(string name) : Attribute
{
    public string Name => name;
}
