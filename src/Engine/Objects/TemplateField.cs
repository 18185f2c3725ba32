using System.Collections;
using System.Linq.Expressions;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Stonewake.Engine.Objects;

/// <summary>A member of a component that templates may set and that copies take over.</summary>
internal sealed class TemplateField
{
    private enum Copies { Value, Counterpart, Array, List }

    private readonly MemberInfo member;
    private readonly PropertyInfo? property;
    private readonly FieldInfo? field;
    private readonly Copies copies;

    public TemplateField(MemberInfo member)
    {
        this.member = member;
        property = member as PropertyInfo;
        field = member as FieldInfo ?? Behind(property!);
        Type = property?.PropertyType ?? field!.FieldType;
        copies = typeof(EngineObject).IsAssignableFrom(Type) ? Copies.Counterpart
            : Type.IsArray ? Copies.Array
            : Type.IsGenericType && Type.GetGenericTypeDefinition() == typeof(List<>) ? Copies.List : Copies.Value;
    }

    public string Name => member.Name;
    public Type Type { get; }

    public void Set(Component component, object? value)
    {
        if (field is not null) field.SetValue(component, value);
        else property!.SetValue(component, value);
    }

    public void Copy(Component from, Component to)
    {
        var value = field is not null ? field.GetValue(from) : property!.GetValue(from);
        Set(to, copies switch
        {
            Copies.Counterpart => ObjectCopy.Counterpart((EngineObject?)value),
            Copies.Array => ObjectCopy.CopyArray((Array?)value),
            Copies.List => ObjectCopy.CopyList((IList?)value),
            _ => value,
        });
    }

    /// <summary>The same as code.</summary>
    public Expression Copying(Expression from, Expression to)
    {
        Expression value = Expression.MakeMemberAccess(from, member);
        var method = copies switch
        {
            Copies.Counterpart => nameof(ObjectCopy.Counterpart),
            Copies.Array => nameof(ObjectCopy.CopyArray),
            Copies.List => nameof(ObjectCopy.CopyList),
            _ => null,
        };
        if (method is not null) value = Expression.Convert(Expression.Call(typeof(ObjectCopy), method, null, value), Type);
        return Expression.Assign(Expression.MakeMemberAccess(to, member), value);
    }

    /// <summary>The field of a property that does nothing else: the runtime would first have to write code that calls its methods.</summary>
    private static FieldInfo? Behind(PropertyInfo property) =>
        IsPlain(property.GetMethod) && IsPlain(property.SetMethod)
            ? property.DeclaringType!.GetField($"<{property.Name}>k__BackingField", BindingFlags.Instance | BindingFlags.NonPublic)
            : null;

    private static bool IsPlain(MethodInfo? method) =>
        method is not null && (!method.IsVirtual || method.IsFinal) && method.IsDefined(typeof(CompilerGeneratedAttribute), false);
}
