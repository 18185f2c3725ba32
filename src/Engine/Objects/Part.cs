using System.Reflection;

namespace Stonewake.Engine.Objects;

/// <summary>A field of a component that is filled with an object found by its name.</summary>
internal sealed class Part
{
    private readonly FieldInfo field;
    /// <summary>Takes long to find out, and most parts are there.</summary>
    private readonly Lazy<bool> mayBeMissing;

    public Part(Type owner, MemberInfo member)
    {
        mayBeMissing = new(() => Nullability(member) == NullabilityState.Nullable);
        Name = member.GetCustomAttribute<PartAttribute>()!.Name;
        // Behind each simple property lies a field.
        field = member as FieldInfo ?? member.DeclaringType!.GetField($"<{member.Name}>k__BackingField", BindingFlags.Instance | BindingFlags.NonPublic)
            ?? throw new InvalidOperationException($"{owner.Name}.{member.Name} has no field of its own.");
        Type = field.FieldType;
        if (!typeof(EngineObject).IsAssignableFrom(Type)) throw new InvalidOperationException($"{owner.Name}.{member.Name} is no object, node or component.");
    }

    public string Name { get; }
    public Type Type { get; }

    /// <summary>False if the template lacks what it must have.</summary>
    public bool Fill(Component component)
    {
        var found = Find(component.Owner, Type, Name);
        var isThere = found is not null || mayBeMissing.Value;
        field.SetValue(component, isThere ? found : StandIn.Make(component.Owner, Type, Name));
        return isThere;
    }

    /// <summary>From a component to its copy.</summary>
    public void Copy(Component from, Component to) => field.SetValue(to, ObjectCopy.Counterpart((EngineObject?)field.GetValue(from)));

    /// <summary>The first object of this name that has what is wanted.</summary>
    public static EngineObject? Find(SceneObject start, Type type, string name)
    {
        if (start.Name == name && Wanted(start, type) is { } own) return own;
        foreach (var child in start.Node.ChildList)
            if (child.Owner.Name != StandIn.Place && Find(child.Owner, type, name) is { } found) return found;
        return null;
    }

    public static EngineObject? Wanted(SceneObject target, Type type)
    {
        if (type == typeof(SceneObject)) return target;
        if (type.IsInstanceOfType(target.Node)) return target.Node;
        foreach (var component in target.ComponentList)
            if (type.IsInstanceOfType(component)) return component;
        return null;
    }

    private static NullabilityState Nullability(MemberInfo member)
    {
        var context = new NullabilityInfoContext();
        return member is FieldInfo plain ? context.Create(plain).WriteState : context.Create((PropertyInfo)member).WriteState;
    }
}
