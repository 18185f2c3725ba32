namespace Stonewake.Game.Presentation.Timelines;

/// <summary>Which actions a model has. Those of its element go before those that all elements share.</summary>
public sealed partial class AEEventsController
{
    private ActionsData m_kActionsData = DefaultActionsData.Instance;
    private ActionsData? m_kElementActionsData;

    public string m_strCreatureElement { get; private set; } = "";

    /// <summary>Used by the avatar's decorations.</summary>
    public ActionsData? m_kMagicHouseActionsData { get; private set; }
    public string m_strAvatarMagicHouse { get; private set; } = "";

    /// <summary>Follows when an action moves the model.</summary>
    public GroundShadowModifier? m_kGroundShadowModifier { get; internal set; }

    public ActionsData ActionsData => m_kActionsData;
    public ActionsData? ElementActionsData => m_kElementActionsData;

    /// <summary>A model without actions of its own gets those that every model can play.</summary>
    public void SetActionsDataRelated(ActionsData? data) => m_kActionsData = data == null ? DefaultActionsData.Instance : data;

    public void SetElementActionsDataRelated(ActionsData? data, string element)
    {
        m_kElementActionsData = data;
        if (element != "") m_strCreatureElement = element;
    }

    public void SetMagicHouseActionsDataRelated(ActionsData? data, string house)
    {
        m_kMagicHouseActionsData = data;
        if (house != "") m_strAvatarMagicHouse = house;
    }

    public CharacterAction? GetActionByName(string name) => OfElement(name) ?? m_kActionsData.GetActionByName(name);

    public bool GetIsActionCommon(string name) => OfElement(name) is null;

    private CharacterAction? OfElement(string name) => m_kElementActionsData == null ? null : m_kElementActionsData.GetActionByName(name);
}
