using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;
using Stonewake.Engine.Time;

namespace Stonewake.Engine.Ui;

/// <summary>The usual look of a control in its states. It changes size by factors and pictures only where nobody else has changed them meanwhile.</summary>
internal sealed class ControlLook(Selectable control)
{
    private const float HeldSize = 0.97f, PressTime = 0.06f, ReleaseTime = 0.12f;

    private Sprite? usual, special;
    private float size = 1, wantedSize = 1;
    private Routine? motion;

    public void Show(ControlState state)
    {
        ShowPicture(state);
        wantedSize = state == ControlState.Pressed ? HeldSize : 1;
        if (size != wantedSize && motion is not { IsDone: false }) motion = control.Run(Resize());
    }

    public void Reset()
    {
        ApplySize(1);
        ShowPicture(control.Interactable ? ControlState.Normal : ControlState.Disabled);
    }

    private IEnumerator<Wait?> Resize()
    {
        while (size != wantedSize)
        {
            var time = wantedSize < 1 ? PressTime : ReleaseTime;
            var step = (1 - HeldSize) / time * World.Current.Clock.RealDelta;
            ApplySize(size < wantedSize ? MathF.Min(wantedSize, size + step) : MathF.Max(wantedSize, size - step));
            yield return null;
        }
    }

    private void ApplySize(float next)
    {
        if (size == next) return;
        control.Node.LocalScale *= next / size;
        size = next;
    }

    private void ShowPicture(ControlState state)
    {
        if (control.Get<ImageView>() is not { } view) return;
        if (special.Exists() && ReferenceEquals(view.Sprite, special)) view.Sprite = usual;
        special = null;
        if (state == ControlState.Normal || view.Sprite is not { Texture: VectorPicture { Path.Length: > 0 } drawing }) return;
        var path = state == ControlState.Disabled ? drawing.Path + "@steel" : drawing.HasHeldForm ? $"{drawing.Path}Down@{drawing.Ramp}" : null;
        if (path is null) return;
        usual = view.Sprite;
        view.Sprite = special = World.Current.Assets.Load<Sprite>(path) ?? usual;
    }
}
