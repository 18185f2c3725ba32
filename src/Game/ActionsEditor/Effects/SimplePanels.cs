using Stonewake.Engine.Animation;
using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.ActionsEditor.Effects;

/// <summary>A clip of the model.</summary>
public sealed class AEEffectAnimationUILogic : IAEEffectUILogic
{
    protected override void PrepareAEEffect()
    {
        BindNumber("BlendingTimeSlider", Keys.BLEND_TIME, 0, 1, "0.25");
        BindNumber("AnimationSpeedSlider", Keys.ANIM_SPEED, 0, 3, Values.FLOAT_ONE);
        BindNumber("InitialOffsetSlider", Keys.INITIAL_OFFSET, 0, 1, Values.FLOAT_ZERO);
        BindCurve();
        var player = Manager.m_CurrentlyEditingModel == null ? null : Manager.m_CurrentlyEditingModel.GetBelow<ClipPlayer>();
        var stored = Fill(Keys.ANIM_SELECTED, "");
        BindList("AnimationsScrollView", (player == null ? [] : player.Clips).Select(static clip => new AELists.Item("", clip.Name)),
            stored, item => item.m_strItemName == stored, item => Set(Keys.ANIM_SELECTED, item.m_strItemName));
    }
}

/// <summary>A move of the model.</summary>
public sealed class AEEffectTransformUILogic : IAEEffectUILogic
{
    protected override void PrepareAEEffect()
    {
        BindCurve();
        BindNumber("TargetDestinationSlider", Keys.TRANSFORM_DEST, 0, 1, Values.FLOAT_ZERO);
        BindChoice(Keys.POSITION_TO, Values.INIT_POS, ("ToInitialPosToggle", Values.INIT_POS),
            ("ToTargetPosToggle", Values.TARGET), ("ToTargetsAvgPosToggle", Values.TARGET_AVERAGE));
        BindChoice(Keys.ROTATE_TO, Values.NOTHING, ("DontRotateToggle", Values.NOTHING),
            ("RotateToTargetToggle", Values.TARGET), ("RotateToOriginToggle", Values.ORIGIN));
    }
}

/// <summary>A hit lands.</summary>
public sealed class AEEffectHitUILogic : IAEEffectUILogic
{
    protected override void PrepareAEEffect()
    {
        BindOption("OnlyIngredientsToggle", Keys.HIT_ONLY_INGREDIENTS);
        BindOption("TriggerVisualDamageToggle", Keys.HIT_TRIGGER_VISUAL_DAMAGE);
    }
}

/// <summary>A sound, which is heard as soon as it is chosen.</summary>
public sealed class AEEffectSoundUILogic : IAEEffectUILogic
{
    protected override void PrepareAEEffect()
    {
        var stored = Fill(Keys.SOUND_SELECTED, "");
        BindList("SoundsScrollView", AELists.SoundsFor(AEEditorManager.SharedInstance.m_CurrentlyEditingModelInfo), stored, item => item.m_strItemData == stored, item =>
        {
            Set(Keys.SOUND_SELECTED, item.m_strItemData);
            var sounds = Manager.m_CurrentlyEditingModel == null ? null : Manager.m_CurrentlyEditingModel.Get<AESoundsController>();
            if (sounds != null) sounds.PlaySound(item.m_strItemData, common: false);
        });
        // Only one of the two can be on.
        var common = BindOption("PlayAsDefaultToggle", Keys.SOUND_PLAY_AS_COMMON, on => Exclude(on, "PlayAsElementalToggle", Keys.SOUND_PLAY_AS_NON_COMMON));
        var own = BindOption("PlayAsElementalToggle", Keys.SOUND_PLAY_AS_NON_COMMON, on => Exclude(on, "PlayAsDefaultToggle", Keys.SOUND_PLAY_AS_COMMON));
        if (common.IsOn) own.SetSilently(false);
    }

    private void Exclude(bool on, string toggle, string key)
    {
        if (!on) return;
        Set(key, false);
        Control<Engine.Ui.CheckToggle>(toggle).SetSilently(false);
    }
}

/// <summary>A part of the action is played again; the marks on the box say which.</summary>
public sealed class AEEffectRepeaterUILogic : IAEEffectUILogic
{
    protected override void PrepareAEEffect()
    {
        Fill(Keys.REPEAT_L_POS, Text(Box.Event.m_fStartingTime));
        Fill(Keys.REPEAT_R_POS, Text(Box.Event.m_fStartingTime + Box.Event.m_fDurationTime));
        BindNumber("EffectRepeatsSlider", Keys.REPEATS, 0, 10, Values.INT_ZERO, whole: true);
        BindOption("ApplyToAllToggle", Keys.ALL_TARGETS);
        Box.UpdateVisuals();
    }

    /// <summary>The marks stay inside a box that gets shorter.</summary>
    protected override void OnDurationChanged()
    {
        var end = Box.Event.m_fStartingTime + Box.Event.m_fDurationTime;
        foreach (var key in (ReadOnlySpan<string>)[Keys.REPEAT_L_POS, Keys.REPEAT_R_POS])
            if (Given.Number(key) > end) Set(key, Text(end));
        Box.Commit();
    }
}

/// <summary>A look of the model, or something that moves in the arena.</summary>
public sealed class AEEffectSceneUILogic : IAEEffectUILogic
{
    private static readonly string[] m_ActionOptions = [Constants.Actions.IDLE, Constants.Actions.ATTACK, Constants.Actions.CAST, Constants.Actions.HIT];

    protected override void PrepareAEEffect()
    {
        BindNumber("EffectProbabilitySlider", Keys.SCENE_EFFECT_PROBABILITY, 0, 1, Values.FLOAT_ONE);
        BindNumber("EffectSceneObjectSlider", Keys.SCENE_EFFECT_OBJECT, 1, 10, Values.INT_ONE, whole: true);
        BindOption("SceneObjectCanRepeatToggle", Keys.SCENE_EFFECT_OBJECT_CAN_REPEAT);
        BindOption("DestroyParticlesOnStartToggle", Keys.SCENE_EFFECT_OBJECT_DESTROY_PARTICLES_AT_START);
        BindOption("DontDestroyParticlesToggle", Keys.SCENE_EFFECT_OBJECT_DO_NOT_DESTROY_PARTICLES);
        var stored = Fill(Keys.SCENE_EFFECT_SELECTED, "");
        BindList("ScenesScrollView", AELists.Lines("AESceneEffects").Select(static line => new AELists.Item("", line)),
            stored, item => item.m_strItemName == stored, item => Set(Keys.SCENE_EFFECT_SELECTED, item.m_strItemName));
        var actions = Control<Dropdown>("PlayActionsDropdown");
        actions.Options = [.. m_ActionOptions];
        actions.SetSilently(Array.IndexOf(m_ActionOptions, Fill(Keys.SCENE_EFFECT_ACTION_TO_PLAY, Constants.Actions.IDLE)));
        actions.Changed += index =>
        {
            Set(Keys.SCENE_EFFECT_ACTION_TO_PLAY, m_ActionOptions[index]);
            Box.Commit();
        };
    }
}
