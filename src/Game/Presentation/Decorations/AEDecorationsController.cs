namespace Stonewake.Game.Presentation.Decorations;

/// <summary>Things that a model carries because of its element or its house.</summary>
public sealed class AEDecorationsController : Component
{
    /// <summary>One of them.</summary>
    public sealed record AEDecoration(string m_strDecorationPath, SceneObject m_kDecorationGO, IDecorationBehaviour? m_pDecorationBehaviour);

    private readonly List<AEDecoration> m_kDecorations = [];

    public IReadOnlyList<AEDecoration> Decorations => m_kDecorations;

    /// <summary>Makes those of the element and then those of the house, in place of what was there.</summary>
    public void CreateDecorationsFromActionsData()
    {
        RemoveAllDecorations();
        var controller = Get<AEEventsController>();
        if (controller == null) return;
        foreach (var data in (ReadOnlySpan<ActionsData?>)[controller.ElementActionsData, controller.m_kMagicHouseActionsData])
            if (data != null)
                foreach (var wanted in data.m_kCharacterDecorations)
                    AddDecoration(wanted.m_strDecorationPath + wanted.m_strDecorationVisualsName,
                        wanted.m_strDecorationBehaviour, wanted.m_strDecorationJSONData, wanted.m_strDecorationBoneAttached);
    }

    /// <summary>A variant for the element or house ("flame_fire_") goes before the plain one. None if there is neither.</summary>
    public AEDecoration? AddDecoration(string path, string behaviour, string parameters, string bone)
    {
        var controller = Get<AEEventsController>();
        if (controller == null) return null;
        var look = controller.m_strAvatarMagicHouse != "" ? controller.m_strAvatarMagicHouse : controller.m_strCreatureElement;
        var template = World.Current.Assets.Load<ObjectTemplate>($"{path}_{look}_");
        if (template == null) template = World.Current.Assets.Load<ObjectTemplate>(path);
        if (template == null) return null;

        var body = Owner.FindChild("Model");
        var place = body == null || bone == "" ? null : body.FindBelow(bone);
        var thing = template.Create();
        if (place != null) thing.Node.SetParent(place.Node, keepWorld: false);
        else if (body != null) thing.Node.SetParent(body.Node);
        thing.Node.LocalPosition = Vector3.Zero;
        if (place != null) thing.Node.Place(Vector3.Zero, Quaternion.Identity, Vector3.One);
        UIUtils.setLayer(thing, Layers.Name((body == null ? Owner : body).Layer));

        var made = new AEDecoration(path, thing, IDecorationBehaviour.Make(behaviour));
        made.m_pDecorationBehaviour?.ConfigureDecorationBehaviour(Owner, thing, parameters);
        m_kDecorations.Add(made);
        return made;
    }

    public void RemoveDecoration(int index)
    {
        if ((uint)index < (uint)m_kDecorations.Count) RemoveDecoration(m_kDecorations[index]);
    }

    public void RemoveDecoration(AEDecoration decoration)
    {
        if (m_kDecorations.Remove(decoration) && decoration.m_kDecorationGO != null) decoration.m_kDecorationGO.Destroy();
    }

    public void RemoveAllDecorations()
    {
        while (m_kDecorations.Count > 0) RemoveDecoration(m_kDecorations[^1]);
    }

    public void SetDecorationEnabled(int index, bool enabled)
    {
        if ((uint)index < (uint)m_kDecorations.Count) m_kDecorations[index].m_kDecorationGO.SetActive(enabled);
    }

    protected override void OnFrame()
    {
        foreach (var decoration in m_kDecorations)
            if (decoration.m_kDecorationGO != null) decoration.m_pDecorationBehaviour?.UpdateBehaviour();
    }
}
