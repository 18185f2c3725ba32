using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Objects;

internal enum Step { FirstFrame, Fixed, Frame, Animate, Late }

/// <summary>What is known of a component type once and for all: the steps it wants, how to make one, how to copy its template fields.</summary>
internal sealed class ComponentKind
{
    private static readonly ConcurrentDictionary<Type, ComponentKind> Known = new();
    private static readonly string[] StepMethods =
        [nameof(Component.OnFirstFrame), nameof(Component.OnFixedFrame), nameof(Component.OnFrame), nameof(Component.OnAnimate), nameof(Component.OnLateFrame)];

    public readonly bool[] Wants = new bool[StepMethods.Length];
    public readonly Func<Component> Create;
    public readonly Action<Component, Component> CopyFields;
    public readonly Part[] Parts;
    public readonly Tap[] Taps;

    private ComponentKind(Type type)
    {
        for (var i = 0; i < StepMethods.Length; i++)
            Wants[i] = type.GetMethod(StepMethods[i], BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public, [])!.DeclaringType != typeof(Component);
        // A compiled expression would be faster by some nanoseconds, but there are hundreds of types, and each one would delay the start.
        Create = () => (Component)Activator.CreateInstance(type, nonPublic: true)!;
        Parts = Members<PartAttribute>(type).Select(member => new Part(type, member)).ToArray();
        Taps = Members<TapAttribute>(type).SelectMany(static method => method.GetCustomAttributes<TapAttribute>().Select(mark => new Tap((MethodInfo)method, mark.Button))).ToArray();
        var copyRest = Copier(type);
        CopyFields = (from, to) =>
        {
            foreach (var part in Parts) part.Copy(from, to);
            copyRest?.Invoke(from, to);
        };
    }

    public static ComponentKind Of(Type type) => Known.GetOrAdd(type, t => new ComponentKind(t));

    /// <summary>All fields and properties of a component that carry the template mark, base classes first.</summary>
    public static IEnumerable<MemberInfo> TemplateMembers(Type type) => Members<TemplateFieldAttribute>(type);

    private static IEnumerable<MemberInfo> Members<TMark>(Type type) where TMark : Attribute
    {
        if (type.BaseType is { } parent && parent != typeof(object))
            foreach (var member in Members<TMark>(parent)) yield return member;
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        foreach (var member in type.GetMembers(own))
            if (member.IsDefined(typeof(TMark), false)) yield return member;
    }

    /// <summary>None if there is nothing to copy.</summary>
    private static Action<Component, Component>? Copier(Type type)
    {
        MemberInfo[] members = [.. TemplateMembers(type)];
        if (members.Length == 0) return null;
        var from = Expression.Parameter(typeof(Component));
        var to = Expression.Parameter(typeof(Component));
        var source = Expression.Variable(type);
        var target = Expression.Variable(type);
        List<Expression> body = [Expression.Assign(source, Expression.Convert(from, type)), Expression.Assign(target, Expression.Convert(to, type))];
        foreach (var member in members)
        {
            var value = Expression.MakeMemberAccess(source, member);
            body.Add(Expression.Assign(Expression.MakeMemberAccess(target, member), Copied(value)));
        }
        return Expression.Lambda<Action<Component, Component>>(Expression.Block([source, target], body), from, to).Compile();
    }

    private static Expression Copied(Expression value)
    {
        var type = value.Type;
        var method = typeof(EngineObject).IsAssignableFrom(type) ? nameof(ObjectCopy.Counterpart)
            : type.IsArray ? nameof(ObjectCopy.CopyArray)
            : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? nameof(ObjectCopy.CopyList) : null;
        if (method is null) return value;
        var element = type.IsArray ? type.GetElementType()! : type.IsGenericType ? type.GetGenericArguments()[0] : type;
        return Expression.Call(typeof(ObjectCopy).GetMethod(method, BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(element), value);
    }
}
