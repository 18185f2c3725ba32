namespace Stonewake.Game.Avatars;

/// <summary>The avatar's weapon begins to shine as its turn comes near.</summary>
public sealed class AvatarFillWeapon : Component
{
    private const float FillTime = 2;

    private MathUtils.Tween? filling;
    private float wanted = -1;

    protected override void OnFrame()
    {
        if (Scene.Current is not { } battle) return;
        var progress = battle.getAvatarProgress();
        if (progress != wanted) (filling, wanted) = (new(filling?.Get() ?? 0, progress, FillTime, false, IEaseFunction.eType.E_CUBIC_OUT), progress);
        if (filling is null || filling.IsFinished()) return;
        filling.Update();
        foreach (var view in Owner.GetAllBelow<SurfaceView>())
            foreach (var material in view.Materials) material.Set("_EmissiveVal", filling.Get());
    }
}
