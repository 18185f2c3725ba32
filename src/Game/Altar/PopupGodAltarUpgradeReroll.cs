using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Altar;

/// <summary>Another try at a change of shape: what the creature can do now, and what it could do instead. Its parameter is the creature's id.</summary>
public sealed class PopupGodAltarUpgradeReroll : IPopup
{
    [Part("EvolutionSpellEvo1")] private SceneObject mGOSpell1 = null!;
    [Part("EvolutionSpellEvo2")] private SceneObject mGOSpell2 = null!;
    [Part("AmountReroll")] private TextView mGOAmountReroll = null!;
    [Part("RerollButton")] private PushButton button = null!;

    private string mCreatureId = "";
    private bool paid;

    public override string NavBar => "PopupPointNavigationBar";
    public override INavBar.eItem[] NavBarComponents => [INavBar.eItem.E_CURRENCY_CRIMSON_STONE];

    private TSingleReward? Price =>
        CreatureManager.Instance.Obtained.getById(mCreatureId) is { } creature ? CurrenciesManager.Instance.RerollPrice(creature.Element) : null;

    public override void configure(string parameters)
    {
        mCreatureId = parameters;
        var sibling = CreatureManager.Instance.Obtained.getById(parameters) is { } creature
            ? CreatureManager.Instance.getAllBrothers(creature.Sku).FirstOrDefault()
            : null;
        button.Interactable = sibling is not null && Price is not null;
        if (sibling is null) return;
        configureSpell(mGOSpell1, mCreatureId);
        configureSpell(mGOSpell2, sibling);
        UIUtils.setText(mGOAmountReroll, Price is { } price ? UIUtils.formatWhole(price.Amount) : "");
    }

    public override void forceClose() => __close();

    private static void configureSpell(SceneObject column, string sku)
    {
        if (CreatureManager.Instance.get(sku) is not { } creature || SpellManager.Instance.getSpellText(creature, 0) is not { } text) return;
        column.GetBelow<ListCreatureSpell>()!.configure(creature, 0);
        // The creature keeps its stars whatever it becomes, so those of the cards would mislead.
        if (AltarCards.Make(column.FindBelow("Card")!, sku, CreatureStats.eMode.E_NONE).Exists(out var card)) card.setRankVisibility(false);
        UIUtils.setText(column.FindBelow("SpellName"), TranslationsManager.Instance.get(text.TitleTID));
        UIUtils.setText(column.FindBelow("SpellDescription"), text.Text);
        var effects = column.FindBelow("EffectsHolder")!;
        effects.SetActive(text.BuffIcons.Count > 0);
        foreach (var path in text.BuffIcons)
            effects.Node.Make<ImageView>("UI/Prefabs/Tooltips/TitleTextTooltip Items/TooltipIcon").Sprite = World.Current.Assets.Load<Sprite>(path);
    }

    [Tap("RerollButton")]
    private void __rerollPressed()
    {
        if (paid || Price is not { } price) return;
        new TRewardPack([price]).spendWithPopupWhenNotEnough(TrackingStatesManager.eWhere.Reroll_Spell, mCreatureId, () =>
        {
            paid = true;
            ManagerGameFlow.getThis().addActionCreatureReRoll(mCreatureId, __rerollDone);
        }, null, null);
    }

    private void __rerollDone(bool success)
    {
        ManagerGameFlow.getThis().changeState(E_GOD_ALTAR_RESULT, null, nameof(ScreenGodAltar.eAction.E_EVOLVE_REROLL), mCreatureId, success.ToString());
        if (this.Exists()) close();
    }

    private void __close()
    {
        // Whoever has paid waits for the answer.
        if (paid) return;
        ManagerGameFlow.getThis().changeState(E_GOD_ALTAR);
        close();
    }
}
