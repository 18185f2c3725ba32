using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Lets the battle play the player's turns itself.</summary>
public sealed class ScreenUIAuto : Component
{
    private bool mEnabled;

    protected override void OnCreated()
    {
        if (Get<PushButton>().Exists(out var button)) button.Clicked += toggle;
    }

    public void toggle()
    {
        if (Scene.Current is not { } battle) return;
        battle.AutoMode = PersistenceManager.Instance.AutoButtonEnabled = !battle.AutoMode;
    }

    /// <summary>The battle may switch it too.</summary>
    protected override void OnFrame()
    {
        if (Scene.Current is not { } battle || battle.AutoMode == mEnabled) return;
        mEnabled = battle.AutoMode;
        UIUtils.enableButton(Owner, mEnabled);
    }
}
