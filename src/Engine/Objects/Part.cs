using System.Linq.Expressions;
using System.Reflection;

namespace Stonewake.Engine.Objects;

/// <summary>A field of a component that is filled with an object found by its name.</summary>
internal sealed class Part
{
    private readonly Action<Component, EngineObject?> set;

    public Part(Type owner, MemberInfo member)
    {
        var mark = member.GetCustomAttribute<PartAttribute>()!;
        (Member, Name, IsOptional) = (member, mark.Name, mark.Optional);
        Type = member is FieldInfo field ? field.FieldType : ((PropertyInfo)member).PropertyType;
        if (!typeof(EngineObject).IsAssignableFrom(Type)) throw new InvalidOperationException($"{owner.Name}.{member.Name} is no object, node or component.");
        ParameterExpression component = Expression.Parameter(typeof(Component)), value = Expression.Parameter(typeof(EngineObject));
        var place = Expression.MakeMemberAccess(Expression.Convert(component, member.DeclaringType!), member);
        set = Expression.Lambda<Action<Component, EngineObject?>>(Expression.Assign(place, Expression.Convert(value, Type)), component, value).Compile();
    }

    public MemberInfo Member { get; }
    public string Name { get; }
    public Type Type { get; }
    public bool IsOptional { get; }

    public void Fill(Component component) => set(component, Find(component.Owner));

    /// <summary>The first object of this name that has what the field wants.</summary>
    public EngineObject? Find(SceneObject start)
    {
        if (start.Name == Name && Wanted(start) is { } own) return own;
        foreach (var child in start.Node.ChildList)
            if (Find(child.Owner) is { } found) return found;
        return null;
    }

    private EngineObject? Wanted(SceneObject target)
    {
        if (Type == typeof(SceneObject)) return target;
        if (Type.IsInstanceOfType(target.Node)) return target.Node;
        foreach (var component in target.ComponentList)
            if (Type.IsInstanceOfType(component)) return component;
        return null;
    }
}
