using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Lets the battle play the player's turns itself. Held down in a dungeon or a raid, it shows the enemies and the plan for them.</summary>
public sealed class ScreenUIAuto : Component
{
    private bool mEnabled;

    public void toggle()
    {
        if (Scene.Current is { } battle) battle.SwitchAuto(!battle.AutoMode);
    }

    protected override void OnCreated()
    {
        if (Get<PushButton>().Exists(out var button)) button.Clicked += toggle;
        Owner.Add<TapAndHold>().Held += ShowEnemies;
    }

    protected override void OnFrame()
    {
        // The battle may switch it too.
        if (Scene.Current is { } battle && battle.AutoMode != mEnabled) UIUtils.enableButton(Owner, mEnabled = battle.AutoMode);
    }

    private void ShowEnemies()
    {
        if (Scene.Current is not { DifficultyLevelSku: var difficulty } battle || !AvatarManager.Instance.IsFeatureObtained("autofocus")
            || DungeonContent.Of(difficulty) is not { } content || content is LevelManager)
        {
            // Where no plan can be made, a long press means what a short one does.
            toggle();
            return;
        }
        ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_BATTLE_ENEMIES_WAVE_INFO, null,
            string.Join(',', nameof(ManagerGameFlow.eGameState.E_PLAYING), content.getRegionWithDifficultyLevel(difficulty)?.Sku, battle.LevelSku, difficulty));
    }
}
