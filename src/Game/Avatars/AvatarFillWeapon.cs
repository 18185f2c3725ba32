namespace Stonewake.Game.Avatars;

/// <summary>The energy that rises in an avatar's weapon as the turn of the player's own comes near. It sits on a second weapon around the first.</summary>
public sealed class AvatarFillWeapon : Component
{
    private const string Energy = "Scene/Avatar/Complements/Weapon/Materials/weapon_energy";
    private const float c_fFillTimeDefault = 2;

    private readonly List<SurfaceMaterial> materials = [];
    private MathUtils.Tween? m_kTimeTween;
    private float m_fTargetFillValue;

    protected override void OnCreated()
    {
        var energy = World.Current.Assets.Load<SurfaceMaterial>(Energy);
        foreach (var view in Owner.GetAllBelow<SkinnedMeshView>())
        {
            view.CastsShadows = false;
            var worn = view.SharedMaterial;
            if (energy == null || view.Mesh == null || worn == null)
            {
                view.ComponentEnabled = false;
                continue;
            }
            var (own, box) = (energy.Copy(), view.Mesh.Bounds);
            own.Set("_Color", worn.Colour("_MaskColor5") with { A = 1 });
            own.Set("_ObjectRect", new Vector4(box.Min.X, box.Size.X, box.Min.Y, box.Size.Y));
            view.Material = own;
            materials.Add(own);
            var flow = view.Owner.Add<TextureAnimator>();
            (flow.m_bDiffuseSpecific, flow.m_fDiffuseSpeedH, flow.m_fDiffuseSpeedV) = (true, 0.1f, -0.2f);
        }
    }

    protected override void OnFrame()
    {
        if (Scene.Current is not { } battle) return;
        var progress = battle.getAvatarProgress();
        if (progress != m_fTargetFillValue)
            (m_kTimeTween, m_fTargetFillValue) =
                (new(m_kTimeTween?.Get() ?? 0, progress, c_fFillTimeDefault, false, IEaseFunction.eType.E_CUBIC_OUT), progress);
        if (m_kTimeTween is null || m_kTimeTween.IsFinished()) return;
        m_kTimeTween.Update();
        foreach (var material in materials) material.Set("_FillValue", m_kTimeTween.Get());
    }
}
