namespace Stonewake.Game.Collection;

/// <summary>Screens about one creature hand it and the picture behind it on to each other: it goes on with what it does, and nothing flickers.</summary>
internal static class CreatureHandover
{
    /// <summary>The creature that the screen before has left, or an empty place for one.</summary>
    public static CreatureHolder Take(IScreen screen, SceneObject place)
    {
        if (!UIManager.Instance.PopLastCreatureHolderBuffer(place.Node).Exists(out var holder)) return CreatureHolder.In(place);
        holder.setParentAndProcess(place.Node);
        holder.setCallbackClickOnRunes(null);
        // What has come along must not fade in once more.
        foreach (var fade in screen.Owner.GetAll<UIFXAppearFade>()) fade.Time = 0;
        return holder;
    }

    /// <param name="go">Opens the next screen, or not.</param>
    public static void Leave(IScreen screen, CreatureHolder holder, Func<bool> go)
    {
        if (!holder.HasCreature || !holder.IsFullyLoaded)
        {
            go();
            return;
        }
        var (ui, place) = (UIManager.Instance, holder.Node.Parent!);
        ui.SetCreatureHolderBuffer(holder);
        ui.SetScreenBackgroundBuffer(screen.Owner.GetBelow<ScreenBackground>());
        go();
        // Whatever nobody has taken stays here.
        if (ui.PopLastCreatureHolderBuffer(place).Exists(out var left)) left.setParentAndProcess(place);
        if (ui.PopLastScreenBackgroundBuffer(screen.Node).Exists(out var picture)) picture.Node.SiblingIndex = 0;
    }
}
