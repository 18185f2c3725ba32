using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Creatures.CreatureData.eInBattleType;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>The enemies of one wave, bosses first. The player can plan in which order they are attacked.</summary>
public sealed class PopupBattleEnemiesWaveInfo : Component
{
    private const string Template = "UI/Popups/PopupBattleEnemies Items/PopupBattleEnemiesWaveInfo";

    [Part("Title")] private TextView title = null!;
    [Part("LaceL")] private ImageView left = null!;
    [Part("LaceR")] private ImageView right = null!;
    [Part("Enemies")] private RectNode enemies = null!;
    [Part("Next")] private SceneObject mGONext = null!;
    [Part("Active")] private SceneObject mGOActive = null!;
    [Part("ActiveEditMode")] private SceneObject mGOActiveEditMode = null!;

    /// <summary>In the order of the content: the plan counts in it.</summary>
    private readonly List<CreatureData> mListCreaturesOriginalOrder = [];
    private readonly List<ListCreatureCircularCard> cards = [];
    private readonly List<int> mConfigureBehaviorOrder = [];
    private string mAutofocusID = "";
    private bool mIsRaid, mConfigureBehaviorMode;

    public bool HasAutofocusID => mAutofocusID.Length > 0;
    public bool HasBoss => mListCreaturesOriginalOrder.Exists(static enemy => enemy.InBattleType != E_NORMAL);

    /// <summary>The plan was changed since it was last kept.</summary>
    public bool IsModified { get; private set; }

    /// <summary>Which enemies fall first, by their places in the wave.</summary>
    public IReadOnlyList<int> Order => mConfigureBehaviorOrder;

    public static List<PopupBattleEnemiesWaveInfo> In(UIScrollList list) =>
        [.. Enumerable.Range(0, list.Count).Select(i => list.getHolderAt(i)!.Get<PopupBattleEnemiesWaveInfo>()).OfType<PopupBattleEnemiesWaveInfo>()];

    /// <summary>What the guild has beaten has a frame of its own.</summary>
    public static PopupBattleEnemiesWaveInfo Make(Node place, int number, RaidInstance? raid) =>
        place.Make<PopupBattleEnemiesWaveInfo>(raid?.CurrentWave >= number ? Template + "Disabled" : Template);

    /// <param name="colour">Of the path that the level belongs to.</param>
    /// <param name="raid">The raid that runs there now.</param>
    public void configure(DungeonContent.TWave wave, Colour colour, int number, bool isRaid, RaidInstance? raid)
    {
        (mIsRaid, mAutofocusID) = (isRaid, wave.AutofocusID);
        left.Colour = right.Colour = colour;
        UIUtils.setText(title, TranslationsManager.Instance.get("TID_BATTLE_WAVE") + number.ToString(CultureInfo.InvariantCulture));
        mListCreaturesOriginalOrder.AddRange(EnemyDescription.Of(wave));
        mGOActive.SetActive(raid is not null && raid.CurrentWave + 1 == number);
        mGONext.SetActive(number > 1);
        CreatureData[] leadersFirst = [.. mListCreaturesOriginalOrder.OrderByDescending(static enemy => enemy.InBattleType)];
        var places = EnemyPlaces.Arrange(enemies.Rect.Size, leadersFirst.Length, HasBoss);
        foreach (var (enemy, place) in leadersFirst.Zip(places)) AddCard(enemy, place, number, raid);
        SetConfigureBehaviorMode(false);
    }

    public void SetConfigureBehaviorMode(bool on)
    {
        mConfigureBehaviorMode = on;
        mGOActiveEditMode.SetActive(on);
        LoadConfiguration();
    }

    /// <summary>Drops what was changed. Whatever does not fit the wave is left out.</summary>
    public void LoadConfiguration()
    {
        mConfigureBehaviorOrder.Clear();
        foreach (var piece in (HasAutofocusID ? PersistenceManager.Instance.GetAutofocusID(mAutofocusID) ?? "" : "").Split(';'))
            if (int.TryParse(piece, CultureInfo.InvariantCulture, out var index) && index >= 0 && index < mListCreaturesOriginalOrder.Count
                && !mConfigureBehaviorOrder.Contains(index)) mConfigureBehaviorOrder.Add(index);
        IsModified = false;
        __populateBehaviorOrder();
    }

    public void SaveConfigurationIfBehaviorMode()
    {
        if (mConfigureBehaviorMode) PersistenceManager.Instance.SetAutofocusID(mAutofocusID, string.Join(';', mConfigureBehaviorOrder));
    }

    private void AddCard(CreatureData enemy, (Vector2 Middle, float Size) place, int number, RaidInstance? raid)
    {
        var holder = enemies.Make("UI/Popups/PopupBattleEnemies Items/Enemy");
        (((RectNode)holder.Node).AnchoredPosition, holder.Node.LocalScale) = (place.Middle, new Vector3(place.Size));
        var elements = CreatureConfigurationsManager.Instance;
        var feared = Enumerable.Range(0, elements.CountElements).Select(elements.getElementNameAt)
            .MaxBy(name => elements.getElement(name)!.getCounter(enemy.Element));
        holder.FindBelow("Element")!.Get<ImageView>()!.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/icon-" + feared);
        var isBeast = mIsRaid && enemy.InBattleType == E_BOSS;
        var card = holder.FindBelow("Card")!.Node.Make<ListCreatureCircularCard>(isBeast
            ? ListCreatureCircularCardLifeBar.Template
            : ListCreatureCircularCard.Template);
        var withstands = enemy.HasAnyResistanceOrImmunityOrDamageVariation();
        if (isBeast)
        {
            var share = raid is null ? -1 : raid.getBossLifePerWave(number - 1);
            ((ListCreatureCircularCardLifeBar)card)
                .setUp(enemy.Sku, CreatureStats.eMode.E_CLASS_ELEMENT_LEVEL, enemy, enemy.getStat(CreatureData.eStatType.hp) * share, withstands);
        }
        else
        {
            card.setUp(enemy.Sku, CreatureStats.eMode.E_CLASS_ELEMENT_LEVEL, enemy, showResistanceIcon: withstands);
            if (raid is not null && raid.CurrentWave >= number) card.State = EScrollListElementState.E_DISABLED;
        }
        if (enemy.InBattleType != E_NORMAL) card.Node.Make("UI/Prefabs/InGame/BossMark");
        card.setPressedCallback(Tapped);
        card.setHeldCallback(__enemyPressed);
        cards.Add(card);
    }

    private void Tapped(CreatureData enemy)
    {
        if (mConfigureBehaviorMode) __enemyPressedBehavior(enemy);
        else __enemyPressed(enemy);
    }

    private void __enemyPressed(CreatureData enemy)
    {
        EnemyDescription.Show(enemy,
            mIsRaid && enemy.InBattleType == E_BOSS ? PopupCharacterDetail.eCharacterDetailType.BOSS : PopupCharacterDetail.eCharacterDetailType.ENEMY);
    }

    /// <summary>Puts an enemy at the end of the order, or takes it out with all behind it.</summary>
    private void __enemyPressedBehavior(CreatureData enemy)
    {
        var index = mListCreaturesOriginalOrder.IndexOf(enemy);
        var place = mConfigureBehaviorOrder.IndexOf(index);
        if (place < 0) mConfigureBehaviorOrder.Add(index);
        else mConfigureBehaviorOrder.RemoveRange(place, mConfigureBehaviorOrder.Count - place);
        IsModified = true;
        __populateBehaviorOrder();
    }

    private void __populateBehaviorOrder()
    {
        foreach (var card in cards)
            card.SetOrder(mConfigureBehaviorOrder.IndexOf(mListCreaturesOriginalOrder.IndexOf(card.CreatureData!)) is >= 0 and var place ? place + 1 : -1,
                mConfigureBehaviorMode || mConfigureBehaviorOrder.Count > 0);
    }
}
