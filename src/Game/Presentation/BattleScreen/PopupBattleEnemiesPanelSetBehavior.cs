using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Lets the player change the plans of all waves with a boss, and keep or drop the changes.</summary>
public sealed class PopupBattleEnemiesPanelSetBehavior : Component
{
    [Part("ButtonEdit")] private PushButton mGOButtonEdit = null!;
    [Part("ButtonSave")] private PushButton mGOButtonSave = null!;
    [Part("EditMode")] private SceneObject mGOEditMode = null!;

    [Part("notificationParent")] private SceneObject news = null!;

    private List<PopupBattleEnemiesWaveInfo> waves = [];
    private Action<bool>? mOnSetBehaviourCallback;

    public bool IsInConfigureBehaviorMode { get; private set; }

    /// <summary>What Escape does while the plans are changed; none otherwise.</summary>
    public Action? BackCallback => IsInConfigureBehaviorMode ? __onDiscardBehavior : null;

    private bool __isModified => waves.Exists(static wave => wave.IsModified);

    public void configure(List<PopupBattleEnemiesWaveInfo> shown, Action<bool> onEditing)
    {
        (waves, mOnSetBehaviourCallback) = (shown, onEditing);
        mGOButtonEdit.Clicked += __onSetBehavior;
        mGOButtonSave.Clicked += __onSaveBehavior;
        GameNotificationsManager.Instance.addNotification(GameNotificationsManager.eNotificationType.E_AUTOFOCUS_UNLOCKED,
            news, GameNotificationsManager.NotificationGlobeType.RED);
        ShowMode(false);
    }

    protected override void OnFrame() => mGOButtonSave.Owner.SetActive(__isModified);

    private void __onSetBehavior()
    {
        foreach (var wave in waves)
            if (wave.HasBoss && wave.HasAutofocusID) wave.SetConfigureBehaviorMode(true);
        PersistenceManager.Instance.UnlockedAutofocus = true;
        GameNotificationsManager.Instance.forceExecute();
        ShowMode(true);
    }

    private void __onSaveBehavior()
    {
        UIUtils.showFeedbackText("TID_BEHAVIOR_SAVED");
        __exitBehaviorMode(true);
    }

    [Tap("ButtonDiscard")]
    private void __onDiscardBehavior()
    {
        if (!__isModified) __exitBehaviorMode(false);
        else ManagerGameFlow.getThis().openConfirmPopup(__onDiscardBehaviorDone, null, "TID_CONFIRM_PLAN_BEHAVIOR_BODY", "TID_CONFIRM_PLAN_BEHAVIOR_TITLE");
    }

    private void __onDiscardBehaviorDone()
    {
        UIUtils.showFeedbackText("TID_BEHAVIOR_DISCARDED");
        __exitBehaviorMode(false);
    }

    private void __exitBehaviorMode(bool save)
    {
        foreach (var wave in waves)
        {
            if (save) wave.SaveConfigurationIfBehaviorMode();
            wave.SetConfigureBehaviorMode(false);
        }
        ShowMode(false);
    }

    private void ShowMode(bool editing)
    {
        IsInConfigureBehaviorMode = editing;
        mGOEditMode.SetActive(editing);
        mGOButtonEdit.Owner.SetActive(!editing);
        mOnSetBehaviourCallback?.Invoke(editing);
    }
}
