using System.Reflection;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

/// <summary>A method without parameters that runs when the button of this name, at or below the component's own object, is clicked.
/// A method may have several. The template must have the button: for one that may be missing, use a <see cref="PartAttribute"/>.</summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class TapAttribute(string button) : Attribute
{
    public string Button => button;
}

internal sealed class Tap(MethodInfo method, string name)
{
    public string Name => name;

    public PushButton? Find(Component component) => (PushButton?)Part.Find(component.Owner, typeof(PushButton), name);

    public void Bind(Component component)
    {
        if (Find(component) is { } button) button.Clicked += method.CreateDelegate<Action>(component);
    }
}
