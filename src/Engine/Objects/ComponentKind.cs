using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;
using Stonewake.Engine.Ui;

namespace Stonewake.Engine.Objects;

internal enum Step { FirstFrame, Fixed, Frame, Animate, Late }

/// <summary>What is known of a component type once and for all: the steps it wants, how to make one, how to copy its template fields.</summary>
internal sealed class ComponentKind
{
    /// <summary>There are hundreds of types, and to compile code for each one would delay the start. Those that are copied more often are worth it.</summary>
    private const int ManyCopies = 1000;

    private static readonly ConcurrentDictionary<Type, ComponentKind> Known = new();
    private static readonly string[] StepMethods =
        [nameof(Component.OnFirstFrame), nameof(Component.OnFixedFrame), nameof(Component.OnFrame), nameof(Component.OnAnimate), nameof(Component.OnLateFrame)];

    public readonly bool[] Wants = new bool[StepMethods.Length];
    public readonly Func<Component> Create;
    public readonly Part[] Parts;
    public readonly Tap[] Taps;

    /// <summary>Those of base classes first.</summary>
    private readonly TemplateField[] fields;
    private readonly Type type;
    private Action<Component, Component>? copyQuickly;
    private int copies;

    private ComponentKind(Type type)
    {
        this.type = type;
        Create = () => (Component)Activator.CreateInstance(type, nonPublic: true)!;
        List<Part> parts = [];
        List<Tap> taps = [];
        List<TemplateField> all = [];
        if (type != typeof(Component))
        {
            var parent = Of(type.BaseType!);
            parent.Wants.CopyTo(Wants);
            parts.AddRange(parent.Parts);
            taps.AddRange(parent.Taps);
            all.AddRange(parent.fields);
        }
        foreach (var member in type.GetMembers(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
        {
            if (member is MethodInfo method)
            {
                if (type != typeof(Component) && Array.IndexOf(StepMethods, method.Name) is >= 0 and var step && method.GetParameters().Length == 0)
                    Wants[step] = true;
                if (method.IsDefined(typeof(TapAttribute), false))
                    taps.AddRange(method.GetCustomAttributes<TapAttribute>().Select(mark => new Tap(method, mark.Button)));
            }
            else if (member is FieldInfo or PropertyInfo)
            {
                if (member.IsDefined(typeof(PartAttribute), false)) parts.Add(new Part(type, member));
                if (member.IsDefined(typeof(TemplateFieldAttribute), false)) all.Add(new TemplateField(member));
            }
        }
        (Parts, Taps, fields) = ([.. parts], [.. taps], [.. all]);
    }

    public static ComponentKind Of(Type type) => Known.GetOrAdd(type, static t => new ComponentKind(t));

    /// <summary>None if templates may not set it.</summary>
    public TemplateField? Field(string name) => Array.Find(fields, field => field.Name == name);

    public void CopyFields(Component from, Component to)
    {
        foreach (var part in Parts) part.Copy(from, to);
        if (copyQuickly is not null) copyQuickly(from, to);
        else foreach (var field in fields) field.Copy(from, to);
        if (fields.Length > 0 && copies < ManyCopies && Interlocked.Increment(ref copies) == ManyCopies) Task.Run(() => copyQuickly = Copier());
    }

    private Action<Component, Component> Copier()
    {
        var from = Expression.Parameter(typeof(Component));
        var to = Expression.Parameter(typeof(Component));
        var source = Expression.Variable(type);
        var target = Expression.Variable(type);
        return Expression.Lambda<Action<Component, Component>>(Expression.Block([source, target],
            [
                Expression.Assign(source, Expression.Convert(from, type)),
                Expression.Assign(target, Expression.Convert(to, type)), .. fields.Select(field => field.Copying(source, target))
            ]),
            from, to).Compile();
    }
}
