using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Lets the battle play the player's turns itself. Held down in a dungeon or a raid, it shows the enemies and the plan for them.</summary>
public sealed class ScreenUIAuto : Component
{
    /// <summary>Whoever lets the game play so often wants to know more.</summary>
    private const int TimesUntilHint = 3;
    private const float HintLength = 6;
    private const string TimesKey = "AutoTimes";

    [Part("MarkHint")] private SceneObject hint = null!;

    private double hintEnd;
    private bool mEnabled;

    public void toggle()
    {
        if (Scene.Current is not { } battle) return;
        battle.AutoMode = PersistenceManager.Instance.AutoButtonEnabled = TrackingStatesManager.Instance.AutoBattle = !battle.AutoMode;
        if (battle.AutoMode) CountTimes();
    }

    protected override void OnCreated()
    {
        if (Get<PushButton>().Exists(out var button)) button.Clicked += toggle;
        Owner.Add<TapAndHold>().Held += ShowEnemies;
    }

    protected override void OnFrame()
    {
        if (hint.ActiveSelf && (hintEnd < World.Current.Clock.GameTime || Scene.Current is { SelectedEnemyAutoMode: var marked } && marked != null))
            hint.SetActive(false);
        // The battle may switch it too.
        if (Scene.Current is { } battle && battle.AutoMode != mEnabled) UIUtils.enableButton(Owner, mEnabled = battle.AutoMode);
    }

    private void CountTimes()
    {
        var preferences = World.Current.Preferences;
        var times = preferences.GetInt(TimesKey) + 1;
        if (times > TimesUntilHint) return;
        preferences.SetInt(TimesKey, times);
        hint.SetActive(times == TimesUntilHint);
        hintEnd = World.Current.Clock.GameTime + HintLength;
    }

    private static void ShowEnemies()
    {
        if (Scene.Current is not { DifficultyLevelSku: var difficulty } battle || !AvatarManager.Instance.IsFeatureObtained("autofocus")) return;
        if (DungeonContent.Of(difficulty) is not { } content || content is LevelManager) return;
        ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_BATTLE_ENEMIES_WAVE_INFO, null,
            string.Join(',', nameof(ManagerGameFlow.eGameState.E_PLAYING), content.getRegionWithDifficultyLevel(difficulty)?.Sku, battle.LevelSku, difficulty));
    }
}
