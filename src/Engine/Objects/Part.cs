using System.Linq.Expressions;
using System.Reflection;

namespace Stonewake.Engine.Objects;

/// <summary>A field of a component that is filled with an object found by its name.</summary>
internal sealed class Part
{
    private readonly Action<Component, EngineObject?> set;

    public Part(Type owner, MemberInfo member)
    {
        Member = member;
        Name = member.GetCustomAttribute<PartAttribute>()!.Name;
        Type = member is FieldInfo field ? field.FieldType : ((PropertyInfo)member).PropertyType;
        if (!typeof(EngineObject).IsAssignableFrom(Type)) throw new InvalidOperationException($"{owner.Name}.{member.Name} is no object, node or component.");
        MayBeMissing = Nullability(member) == NullabilityState.Nullable;
        ParameterExpression component = Expression.Parameter(typeof(Component)), value = Expression.Parameter(typeof(EngineObject));
        var place = Expression.MakeMemberAccess(Expression.Convert(component, member.DeclaringType!), member);
        set = Expression.Lambda<Action<Component, EngineObject?>>(Expression.Assign(place, Expression.Convert(value, Type)), component, value).Compile();
    }

    public MemberInfo Member { get; }
    public string Name { get; }
    public Type Type { get; }
    public bool MayBeMissing { get; }

    /// <summary>False if the template lacks what it must have.</summary>
    public bool Fill(Component component)
    {
        var found = Find(component.Owner, Type, Name);
        var isThere = found is not null || MayBeMissing;
        set(component, isThere ? found : StandIn.Make(component.Owner, Type, Name));
        return isThere;
    }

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
        return member is FieldInfo field ? context.Create(field).WriteState : context.Create((PropertyInfo)member).WriteState;
    }
}
