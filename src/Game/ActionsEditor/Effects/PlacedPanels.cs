using Stonewake.Engine.Ui;
using Stonewake.Game.ActionsEditor.Widgets;
using static Stonewake.Game.ActionsEditor.AE3DAxis.EPlacement;
using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.ActionsEditor.Effects;

/// <summary>An effect with a place: the handle on the stage moves it, and a click on the skeleton binds it to a bone.</summary>
public abstract class PlacedEffectUILogic : IAEEffectUILogic
{
    /// <summary>In the box of a model. Zero would lie below the ground.</summary>
    protected const string Foot = "0.0,0.25,0.0", Middle = "0.0,0.5,0.0";

    /// <summary>The next click on the skeleton chooses the bone.</summary>
    protected void PickBone(Action<string> choose)
    {
        if (!AEModelSkeleton.Instance.Exists(out var skeleton)) return;
        skeleton.SetVisible(true, this);
        skeleton.Picked = bone =>
        {
            choose(bone);
            Box.Commit();
        };
    }

    protected void HideSkeleton()
    {
        if (AEModelSkeleton.Instance.Exists(out var skeleton) && skeleton.m_kCurrentEffectShowingSkeleton == this) skeleton.SetVisible(false, null);
    }

    protected void ShowHandle(AE3DAxis.EPlacement placement, string positionKey, string rotationKey = "", string bone = "") =>
        AE3DAxis.Instance.Show(placement, Given.Vector(positionKey), rotationKey == "" ? null : Given.Vector(rotationKey), bone, (position, rotation) =>
        {
            if (rotation is null) Set(positionKey, position);
            else Set(rotationKey, rotation);
            Box.Commit();
        });

    protected override void OnDestroyed()
    {
        HideSkeleton();
        if (ObjectSearch.FindAny<AE3DAxis>().Exists(out var handle)) handle.Hide();
    }
}

/// <summary>A particle effect.</summary>
public sealed class AEEffectParticle2DUILogic : PlacedEffectUILogic
{
    private CheckToggle around = null!, free = null!, bone = null!, permanent = null!, rotate = null!;

    protected override void PrepareAEEffect()
    {
        // The game's effects are drawn for a model of one size.
        Fill(AEEffectParticle2D.Fits, Values.TRUE);
        BindNumber("ParticleScaleSlider", Keys.PARTICLE_SCALE, 0, 5, Values.FLOAT_ONE);
        around = BindOption("ModelAroundToggle", Keys.IS_MODEL_AROUND, on =>
        {
            if (on && Given.Vector(Keys.PARTICLE_OFFSET) == Vector3.Zero) Set(Keys.PARTICLE_OFFSET, Foot);
            Place();
        });
        BindOption("OverlayToggle", Keys.OVERLAY);
        BindOption("ShurikenToggle", Keys.SHURIKEN, on => Exclude(on, permanent, Keys.PERMANENT));
        free = BindOption("FreeTransformToggle", Keys.FREE_TRANSFORM, on =>
        {
            Exclude(on, bone, Keys.IS_BONE_ATTACHED);
            Exclude(on, around, Keys.IS_MODEL_AROUND);
            Place();
        });
        bone = BindOption("BoneAttachedToggle", Keys.IS_BONE_ATTACHED, AttachToBone);
        BindOption("IgnoreParentScaleToggle", Keys.IGNORE_PARENT_SCALE);
        BindOption("IgnoreParentRotationToggle", Keys.IGNORE_PARENT_ROTATION);
        permanent = BindOption("PermanentToggle", Keys.PERMANENT);
        BindOption("StayInPlaceToggle", Keys.STAY_IN_PLACE);
        BindOption("AttackAllToggle", Keys.ATTACK_ALL, on =>
        {
            Exclude(!on, rotate, Keys.ATTACK_ALL_ROTATE);
            Place();
        });
        rotate = BindOption("AttackAllRotateToggle", Keys.ATTACK_ALL_ROTATE);
        var stored = Fill(Keys.PARTICLE_SELECTED, "");
        BindList("ParticlesScrollView", AELists.Particles, stored, item => item.m_strItemName == stored, item =>
        {
            Set(Keys.PARTICLE_SELECTED, item.m_strItemName);
            Set(Keys.PARTICLE_PATH, item.m_strItemData);
        });
        Fill(Keys.PARTICLE_OFFSET, Values.VECTOR3_ZERO);
        Fill(Keys.PARTICLE_ROTATION, ActionLines.StageTurn);
        if (Given.Flag(Keys.IS_BONE_ATTACHED)) PickBone(ChooseBone);
        Place();
    }

    private void Place()
    {
        Lock();
        if (Given.Flag(Keys.FREE_TRANSFORM)) AE3DAxis.Instance.Hide();
        else if (Given.Flag(Keys.IS_BONE_ATTACHED)) ShowHandle(E_ON_BONE, Keys.PARTICLE_OFFSET, Keys.PARTICLE_ROTATION, Given.Text(Keys.SELECTED_BONE));
        else
            ShowHandle(Given.Flag(Keys.IS_MODEL_AROUND) ? E_AROUND_MODEL : Given.Flag(Keys.ATTACK_ALL) ? E_TO_ALL : E_TO_TARGET,
                Keys.PARTICLE_OFFSET, Keys.PARTICLE_ROTATION);
    }

    private void Lock()
    {
        around.Interactable = !free.IsOn && !bone.IsOn;
        bone.Interactable = !free.IsOn;
        free.Interactable = !bone.IsOn;
        permanent.Interactable = !Given.Flag(Keys.SHURIKEN);
        rotate.Interactable = Given.Flag(Keys.ATTACK_ALL);
    }

    private void AttachToBone(bool on)
    {
        if (on && AEModelSkeleton.Instance.Exists(out var skeleton) && skeleton.GetRootNodeName != "")
        {
            Exclude(true, around, Keys.IS_MODEL_AROUND);
            Exclude(true, free, Keys.FREE_TRANSFORM);
            // What was the way to the target would be far from a paw.
            Set(Keys.PARTICLE_OFFSET, Values.VECTOR3_ZERO);
            Set(Keys.SELECTED_BONE, skeleton.GetRootNodeName);
            PickBone(ChooseBone);
        }
        else
        {
            // A model without a skeleton has nothing to hold on to.
            Set(Keys.IS_BONE_ATTACHED, false);
            bone.SetSilently(false);
            HideSkeleton();
        }
        Place();
    }

    private void ChooseBone(string name)
    {
        Set(Keys.SELECTED_BONE, name);
        Place();
    }

    private void Exclude(bool when, CheckToggle toggle, string key)
    {
        if (!when) return;
        Set(key, false);
        toggle.SetSilently(false);
    }
}

/// <summary>Something that flies to the target.</summary>
public sealed class AEEffectProjectileUILogic : PlacedEffectUILogic
{
    protected override void PrepareAEEffect()
    {
        string stored = Fill(Keys.PROJECTILE_SELECTED, ""), path = Fill(Keys.PROJECTILE_BEHAVIOUR_SELECTED, "");
        AEComboPicker? paths = null;
        BindList("ProjectilesScrollView", AELists.Flights, stored, item => item.m_strItemName == stored, item =>
        {
            Set(Keys.PROJECTILE_SELECTED, item.m_strItemName);
            Set(Keys.PROJECTILE_PATH, item.m_strItemData);
            // A projectile without a path would not fly.
            if (Given.Text(Keys.PROJECTILE_BEHAVIOUR_SELECTED) != "" || AELists.Paths.FirstOrDefault() is not { Name.Length: > 0 } first) return;
            ChoosePath(first.Name, first.Data);
            paths!.SetSelected(paths.Find(first.Name));
        });
        paths = BindList("BehavioursScrollView", AELists.Paths, path, item => item.m_strItemName == path,
            item => ChoosePath(item.m_strItemName, item.m_strItemData));
        BindOption("BoneOriginToggle", Keys.IS_BONES_ORIGIN, on =>
        {
            if (!on) HideSkeleton();
            else if (AEModelSkeleton.Instance.Exists(out var skeleton) && skeleton.GetRootNodeName != "")
            {
                Set(Keys.PROJECTILE_OFFSET, Values.VECTOR3_ZERO);
                Set(Keys.SELECTED_BONE, skeleton.GetRootNodeName);
                PickBone(ChooseBone);
            }
            Place();
        });
        BindOption("RotateLookAtToggle", Keys.IS_ROTATE_LOOK_AT);
        Fill(Keys.PROJECTILE_OFFSET, Middle);
        if (Given.Flag(Keys.IS_BONES_ORIGIN)) PickBone(ChooseBone);
        Place();
    }

    private void ChoosePath(string name, string template)
    {
        Set(Keys.PROJECTILE_BEHAVIOUR_SELECTED, name);
        Set(Keys.PROJECTILE_PREFAB_PATH, template);
    }

    private void ChooseBone(string name)
    {
        Set(Keys.SELECTED_BONE, name);
        Place();
    }

    private void Place() =>
        ShowHandle(Given.Flag(Keys.IS_BONES_ORIGIN) ? E_ON_BONE : E_AROUND_MODEL, Keys.PROJECTILE_OFFSET, bone: Given.Text(Keys.SELECTED_BONE));
}

/// <summary>A ribbon between two bones. A button of an end asks for its bone.</summary>
public sealed class AEEffectTrailUILogic : PlacedEffectUILogic
{
    protected override void PrepareAEEffect()
    {
        var stored = Fill(Keys.TRAIL_SELECTED, "");
        BindList("TrailsScrollView", AELists.Flights, stored, item => item.m_strItemName == stored, item =>
        {
            Set(Keys.TRAIL_SELECTED, item.m_strItemName);
            Set(Keys.TRAIL_PATH, item.m_strItemData);
        });
        BindEnd("Start", Keys.TRAIL_INIT_POINT);
        BindEnd("End", Keys.TRAIL_END_POINT);
    }

    private void BindEnd(string button, string key)
    {
        var end = Control<PushButton>(button);
        UIUtils.setText(end.Owner.FindBelow("Value"), AEModelSkeleton.GetJustBoneName(Fill(key, Values.UNKNOWN)));
        end.Clicked += () => PickBone(bone =>
        {
            Set(key, bone);
            UIUtils.setText(end.Owner.FindBelow("Value"), bone);
            HideSkeleton();
        });
    }
}

/// <summary>A move of the camera, seen in a small picture beside the stage.</summary>
public sealed class AEEffectCameraUILogic : PlacedEffectUILogic
{
    protected override void PrepareAEEffect()
    {
        BindNumber("AnimationSpeedSlider", Keys.ANIM_SPEED, 0.25f, 3, Values.FLOAT_ONE);
        BindNumber("AnimationInitialOffsetSlider", Keys.INITIAL_OFFSET, 0, 1, Values.FLOAT_ZERO);
        BindNumber("CameraFOVSlider", Keys.FOV, 15, 75, "25");
        BindNumber("CameraInitialOffsetSlider", Keys.CAMERA_OFFSET_START_TIME, 0, 1, Values.FLOAT_ZERO);
        BindOption("ModelAroundToggle", Keys.IS_MODEL_AROUND, _ => Place());
        BindOption("ModelAttachedToggle", Keys.IS_MODEL_ATTACHED, _ => Place());
        Fill(Keys.CAMERA_INIT_POS, Values.VECTOR3_ZERO);
        BindLookAt();
        string stored = Fill(Keys.CAMERA_SELECTED, ""), rig = Given.Text(Keys.CAMERA_PREFAB_PATH);
        BindList("CamerasScrollView", AELists.Cameras, stored, item => item.m_strItemName == stored && item.m_strItemData == rig, item =>
        {
            Set(Keys.CAMERA_SELECTED, item.m_strItemName);
            Set(Keys.CAMERA_SELECTED_SEPARATOR, item.m_strItemSeparator);
            Set(Keys.CAMERA_PREFAB_PATH, item.m_strItemData);
            // The rigs of battles stand as they are.
            foreach (var key in (ReadOnlySpan<string>)[Keys.CAMERA_OFFSET_INIT_ROT, Keys.CAMERA_OFFSET_END_ROT]) Fill(key, Values.VECTOR3_ZERO);
            foreach (var end in (ReadOnlySpan<string>)["SetInitialOffsetButton", "SetEndOffsetButton"])
                Control<PushButton>(end).Interactable = item.m_strItemData != "";
            Place();
        });
        BindEnd("SetInitialOffsetButton", Keys.CAMERA_OFFSET_INIT_POS, Keys.CAMERA_OFFSET_INIT_ROT);
        BindEnd("SetEndOffsetButton", Keys.CAMERA_OFFSET_END_POS, Keys.CAMERA_OFFSET_END_ROT);
        Place();
        Manager.Stage.ShowsCinematic = true;
    }

    /// <summary>The camera turns as its move says, or it looks at somebody, at first the target.</summary>
    private void BindLookAt()
    {
        var asMoved = Control<CheckToggle>("RotateAnimationToggle");
        (CheckToggle Toggle, string Whom)[] looks =
        [
            (Control<CheckToggle>("LookAtSelfToggle"), Values.LOOK_AT_SELF), (Control<CheckToggle>("LookAtTargetToggle"), Values.LOOK_AT_TARGET),
            (Control<CheckToggle>("LookAtTargetsAvgToggle"), Values.LOOK_AT_AVERAGE)
        ];
        Fill(Keys.CAMERA_LOOK_AT, Values.LOOK_AT_ANIM);
        Show();
        asMoved.Changed += on => Choose(on ? Values.LOOK_AT_ANIM : Values.LOOK_AT_TARGET);
        foreach (var (toggle, whom) in looks) toggle.Changed += _ => Choose(whom);

        void Choose(string whom)
        {
            Set(Keys.CAMERA_LOOK_AT, whom);
            Box.Commit();
            Show();
        }

        void Show()
        {
            var chosen = Given.Text(Keys.CAMERA_LOOK_AT);
            asMoved.SetSilently(chosen == Values.LOOK_AT_ANIM);
            foreach (var (toggle, whom) in looks)
            {
                toggle.SetSilently(whom == chosen);
                toggle.Interactable = chosen != Values.LOOK_AT_ANIM && whom != chosen;
            }
        }
    }

    /// <summary>The whole rig may wander: each button brings the handle to one end of that way.</summary>
    private void BindEnd(string name, string position, string rotation)
    {
        var button = Control<PushButton>(name);
        button.Clicked += () => AE3DAxis.Instance.Show(E_ON_STAGE, Given.Vector(position), Given.Vector(rotation) / 360, "", (moved, turned) =>
        {
            if (turned is null) Set(position, moved);
            else Set(rotation, AE3DAxis.Text(ParameterReading.ToVector(turned) * 360));
            Box.Commit();
        });
        button.Interactable = Given.Text(Keys.CAMERA_PREFAB_PATH) != "";
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Manager.Stage.ShowsCinematic = false;
    }

    /// <summary>The moves of a rig begin where the rig has them.</summary>
    private void Place()
    {
        if (Given.Text(Keys.CAMERA_PREFAB_PATH) != "") AE3DAxis.Instance.Hide();
        else ShowHandle(Given.Flag(Keys.IS_MODEL_ATTACHED) ? E_CAMERA_AT_MODEL : E_CAMERA_IN_BATTLE, Keys.CAMERA_INIT_POS);
    }
}
