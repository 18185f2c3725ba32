using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>The enemies of a difficulty level, wave by wave. A running battle stands still meanwhile.
/// Its parameters are the state to go back to, the region, the level and the difficulty level.</summary>
public sealed class PopupBattleEnemies : IPopup
{
    private const int WavesInView = 4;

    [Part("Title")] private TextView title = null!;
    [Part("LevelText")] private TextView levelText = null!;
    [Part("Level")] private DifficultyFlag flag = null!;
    [Part("PanelSetBehavior")] private PopupBattleEnemiesPanelSetBehavior mGOPanelSetBehavior = null!;
    [Part("Place")] private ImageView picture = null!;
    [Part("LabelTapInfo")] private SceneObject mGOLabelTapInfo = null!;

    private ManagerGameFlow.eGameState mNextState = ManagerGameFlow.eGameState.E_PLAYING;
    private UIScrollList? mScrollList;

    public override Action? BackCallback => mGOPanelSetBehavior.BackCallback ?? base.BackCallback;

    public override void configure(string parameters)
    {
        PhotoModeManager.SetPhotoPausedMode(true);
        if (parameters.Split(',') is not [var state, var regionSku, var levelSku, var difficultyLevelSku]) return;
        if (Enum.TryParse<ManagerGameFlow.eGameState>(state, out var next)) mNextState = next;
        var content = DungeonContent.Of(difficultyLevelSku);
        if (content is not null) ShowPlace(content, regionSku, levelSku, difficultyLevelSku);
        var waves = content?.getWaves(difficultyLevelSku).Count() ?? 0;
        mScrollList = new UIScrollList(ScrollBox.eScrollType.E_HORIZONTAL, Owner, false, waves < WavesInView,
            false, "", "Box", UIScrollListFilterClass.idBattleEnemiesWaveInfo(levelSku, difficultyLevelSku));
        mScrollList.setCallbackLoaded(() => __RefreshBehaviorBtn(content, difficultyLevelSku));
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(mNextState, () =>
    {
        PhotoModeManager.SetPhotoPausedMode(false);
        close();
    });

    private void ShowPlace(DungeonContent content, string regionSku, string levelSku, string difficultyLevelSku)
    {
        var texts = TranslationsManager.Instance;
        var mode = BattleMode.Of(levelSku, difficultyLevelSku);
        UIUtils.setText(title, texts.get(content.getRegion(regionSku)?.Name ?? ""));
        UIUtils.setText(levelText, texts.get(mode.IsEndless ? "TID_STAIR_STEP_NUMBER" : "TID_LEVEL", mode.LevelNumber.ToString(CultureInfo.InvariantCulture)));
        flag.setUp(content, difficultyLevelSku);
        if (PlacePictures.Of(content.getLevel(levelSku)).Exists(out var place)) (picture.Sprite, picture.Get<AspectFitter>()!.Ratio) = (place, place.Area.Width / place.Area.Height);
    }

    /// <summary>Only dungeons and raids have waves that are worth a plan.</summary>
    private void __RefreshBehaviorBtn(DungeonContent? content, string difficultyLevelSku)
    {
        var waves = PopupBattleEnemiesWaveInfo.In(mScrollList!);
        var offered = content is SpecialDungeonManager or RaidsManager
            && AvatarManager.Instance.IsFeatureObtained("autofocus") && waves.Exists(static wave => wave.HasAutofocusID);
        mGOPanelSetBehavior.Owner.SetActive(offered);
        if (offered) mGOPanelSetBehavior.configure(waves, __OnSetBehaviour);
    }

    private void __OnSetBehaviour(bool editing) => mGOLabelTapInfo.SetActive(!editing);
}

public static class EnemyLists
{
    extension(UIScrollListFilterClass)
    {
        public static UIScrollListFilterClass idBattleEnemiesWaveInfo(string levelSku, string difficultyLevelSku) =>
            new(new UIScrollListFilterTypeBattleEnemies(levelSku, difficultyLevelSku));
    }
}

/// <summary>The waves of a difficulty level, one element each.</summary>
public sealed class UIScrollListFilterTypeBattleEnemies(string levelSku, string difficultyLevelSku) : IUIScrollListFilterType
{
    private const float WidthOfTwo = 680, WidthOfOne = 1000;

    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        if (DungeonContent.Of(difficultyLevelSku) is not { } content) yield break;
        var raid = content is RaidsManager raids ? raids.getRaidInstanceByRegionId(raids.getLevel(levelSku)?.Region ?? "") : null;
        var number = 0;
        var colour = ColorPathManager.Instance.getPathColor(content.getLevel(levelSku)?.Path ?? "");
        DungeonContent.TWave[] waves = [.. content.getWaves(difficultyLevelSku)];
        foreach (var wave in waves)
        {
            number++;
            var element = PopupBattleEnemiesWaveInfo.Make(box.Content, number, raid);
            // The template has room for three waves.
            if (waves.Length < 3) element.RectNode.SizeDelta = element.RectNode.SizeDelta with { X = waves.Length == 1 ? WidthOfOne : WidthOfTwo };
            element.configure(wave, colour, number, content is RaidsManager, raid);
            box.add(element.Owner);
            yield return null;
        }
    }
}
