using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>The aura of a creature as a picture, grey until the creature has won it.</summary>
public sealed class ListHeroicAuraSpell : Component
{
    [Part("Aura")] private ImageView icon = null!;
    [Part("Muted")] private SceneObject muted = null!;
    private Action? mClickedCallback;

    /// <param name="aura">None for a button that stands for all auras of a team.</param>
    /// <param name="avoidDisabled">Bright in any case.</param>
    public void configure(Aura? aura, bool avoidDisabled, Action? clickedCallback)
    {
        mClickedCallback = clickedCallback;
        if (aura is null) return;
        if (World.Current.Assets.Load<Sprite>("UI/Assets/Heroic/" + aura.Icon).Exists(out var picture)) icon.Sprite = picture;
        Owner.GetOrAdd<UIImageModifier>().SetState(
            avoidDisabled || aura.Level != 0 ? UIImageModifier.EImageState.E_IMAGE_NORMAL : UIImageModifier.EImageState.E_IMAGE_DISABLED,
            recursive: false, force: false);
    }

    public void SetMuted(bool isMuted) => muted.SetActive(isMuted);

    protected override void OnCreated() => UIUtils.setButtonCallback(Owner, () => mClickedCallback?.Invoke());
}
