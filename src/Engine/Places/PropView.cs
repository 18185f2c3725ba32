using Stonewake.Engine.Assets;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Places;

/// <summary>Shows a prop below its object, so that templates can be built of them.</summary>
public sealed class PropView : Component
{
    [TemplateField] public string Prop { get; set; } = "";

    protected internal override void OnCreated()
    {
        var template = Owner.World!.Assets.Load<ObjectTemplate>($"{PropBook.Folder}/{Prop}");
        if (template != null) template.Create(Node);
    }
}
