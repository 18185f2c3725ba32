namespace Stonewake.Game.Collection;

/// <summary>One creature as it would be. Its parameters are the state to go back to and the creature, with a "," between them.</summary>
public sealed class PopupCharacterViewer : IPopup
{
    [Part("CreatureHolderAnchor")] private SceneObject place = null!;
    [Part("CreatureBasicInfo")] private CreatureBasicInfo mGOBasicInfo = null!;
    [Part("CreatureStatsPanel")] private CreatureStatsPanel mGOStatsPanel = null!;
    [Part("CreatureSpellsPanel")] private CreatureSpellsPanel mGOSpellAnchor = null!;
    [Part("TooltipAnchor")] private SceneObject mGOTooltipAnchor = null!;

    private CreatureHolder? mGOCenterHolder;
    private ManagerGameFlow.eGameState mComesFrom = ManagerGameFlow.eGameState.E_CHARACTER_COLLECTION;

    public override bool IsFullyLoaded => !mGOCenterHolder.Exists() || mGOCenterHolder.IsFullyLoaded;

    public override void configure(string parameters)
    {
        var parts = parameters.Split(',');
        if (Enum.TryParse<ManagerGameFlow.eGameState>(parts[0], out var state)) mComesFrom = state;
        if (parts is not [_, var id] || CreatureManager.Instance.get(id) is not { } creature) return;
        mGOCenterHolder = CreatureHolder.In(place);
        mGOCenterHolder.setUp(CreatureHolder.eMode.E_CHARACTER_VIEWER_SCREEN, id, null, false, "CharacterViewer");
        mGOBasicInfo.setUp(creature, _xpVisible: false);
        mGOStatsPanel.setUp(IStatBarType.eStatBarType.E_SINGLE);
        mGOStatsPanel.setValues(creature.Sku, true, IStatBarType.eIncrementType.E_NONE);
        mGOSpellAnchor.setUp(creature.Sku, mGOTooltipAnchor);
    }

    public override void translate()
    {
        mGOBasicInfo.translate();
        mGOStatsPanel.translate();
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(mComesFrom, close);
}
