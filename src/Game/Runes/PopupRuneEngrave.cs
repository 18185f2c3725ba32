using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Runes;

/// <summary>
/// Both places for a rune are taken: the player chooses the one that breaks for it. Its
/// parameters are the new rune, the two that are worn and the creature, with ";" between them.
/// </summary>
public sealed class PopupRuneEngrave : IPopup
{
    [Part("RuneToEngrave")] private RuneInfo mRuneToEngrave = null!;
    [Part("EngravedRuneL")] private RuneInfo mGOLeft = null!;
    [Part("EngravedRuneR")] private RuneInfo mGORight = null!;
    [Part("ChooseLeft")] private CheckToggle left = null!;
    [Part("ChooseRight")] private CheckToggle right = null!;
    [Part("ButtonOk")] private PushButton mGOButtonOK = null!;

    private string mEngraveID = "", mLeftID = "", mRightID = "", mCreatureSku = "";

    public override void configure(string parameters)
    {
        UIUtils.setUsable(mGOButtonOK, false);
        if (parameters.Split(';') is not [var rune, var first, var second, var creature]) return;
        (mEngraveID, mLeftID, mRightID, mCreatureSku) = (rune, first, second, creature);
        left.Changed += _ => __select(true);
        right.Changed += _ => __select(false);
    }

    public override void translate()
    {
        mRuneToEngrave.setRuneSku(mEngraveID);
        mGOLeft.setRuneSku(mLeftID);
        mGORight.setRuneSku(mRightID);
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_CHARACTER_MANAGEMENT_RUNES, close);

    private void __select(bool isLeft)
    {
        left.SetSilently(isLeft);
        right.SetSilently(!isLeft);
        UIUtils.setUsable(mGOButtonOK, true);
    }

    [Tap("ButtonOk")]
    private void __selected()
    {
        var broken = left.IsOn ? mLeftID : mRightID;
        // After a second tap the glyph is gone already.
        if (CreatureManager.Instance.Obtained.getById(mCreatureSku) is { } creature && creature.hasRune(broken)
            && RuneManager.Instance.Obtained.ContainsKey(mEngraveID) && !RuneManager.Instance.isRuneEngraved(mEngraveID))
        {
            TrackingStatesManager.Instance.TrackStwkAction(mEngraveID, TrackingStatesManager.eRuneAction.Install);
            ManagerGameFlow.getThis().addActionCreatureRuneDestroy(broken);
            creature.addRuneSku(mEngraveID);
            ManagerGameFlow.getThis().addActionCreatureRuneCouple(mEngraveID, mCreatureSku);
            if (ScreenCharacterRunes.Open.Exists(out var screen)) screen.engraved(mEngraveID);
        }
        forceClose();
    }

    [Tap("ButtonCancel")] private void __no() => forceClose();
}

/// <summary>Lets the player choose a set of runes for an offer. Its parameter is the offer's place.</summary>
public sealed class PopupRuneTypeSelection : IPopup
{
    [Part("LimitationInfo")] private SceneObject mGOLimitationInfo = null!;

    private UIScrollList mFilterList = null!;
    private string mOfferIdx = "", mRuneType = "";

    public override void configure(string parameters)
    {
        mOfferIdx = parameters;
        mFilterList = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, true, false,
            false, "", "Box", UIScrollListFilterClass.idRuneSets(checkAvailable: false));
        mFilterList.setCallbackTapElement(__runeSelected);
    }

    public override void translate() => UIUtils.setLimitationInfo(mGOLimitationInfo);

    private void __runeSelected(SceneObject element)
    {
        if (!element.Get<ScreenCharacterRunesListRuneFilterItem>().Exists(out var item)) return;
        mRuneType = item.Id;
        for (var i = 0; i < mFilterList.Count; i++)
            if (mFilterList.getHolderAt(i)!.Get<ScreenCharacterRunesListRuneFilterItem>().Exists(out var other)) other.Selected = other == item;
    }

    [Tap("ButtonDone")]
    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_TRIGGERED_OFFER, close, mOfferIdx, mRuneType, bool.FalseString);
}
