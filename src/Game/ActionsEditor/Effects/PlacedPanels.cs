using Stonewake.Engine.Input;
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
        AE3DAxis.Instance.Set3DAxisActive(placement, Given.Vector(positionKey), rotationKey == "" ? null : Given.Vector(rotationKey), bone, (position, rotation) =>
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
        BindOption("ShurikenToggle", Keys.SHURIKEN, on =>
        {
            Exclude(on, permanent, Keys.PERMANENT);
            Lock();
        });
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
            else
            {
                // A model without a skeleton has nothing to start from.
                Set(Keys.IS_BONES_ORIGIN, false);
                Control<CheckToggle>("BoneOriginToggle").SetSilently(false);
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

/// <summary>A ribbon between two bones. A button of an end asks for its bone, and rests meanwhile.</summary>
public sealed class AEEffectTrailUILogic : PlacedEffectUILogic
{
    private PushButton[] ends = [];

    protected override void PrepareAEEffect()
    {
        var stored = Fill(Keys.TRAIL_SELECTED, "");
        BindList("TrailsScrollView", AELists.Flights, stored, item => item.m_strItemName == stored, item =>
        {
            Set(Keys.TRAIL_SELECTED, item.m_strItemName);
            Set(Keys.TRAIL_PATH, item.m_strItemData);
        });
        ends = [BindEnd("Start", Keys.TRAIL_INIT_POINT), BindEnd("End", Keys.TRAIL_END_POINT)];
    }

    private PushButton BindEnd(string button, string key)
    {
        var end = Control<PushButton>(button);
        UIUtils.setText(end.Owner.FindBelow("Value"), AEModelSkeleton.GetJustBoneName(Fill(key, Values.UNKNOWN)));
        end.Clicked += () =>
        {
            foreach (var other in ends) other.Interactable = other != end;
            PickBone(bone =>
            {
                Set(key, bone);
                UIUtils.setText(end.Owner.FindBelow("Value"), bone);
                end.Interactable = true;
                HideSkeleton();
            });
        };
        return end;
    }
}

/// <summary>A move of the camera, seen in a small picture beside the stage.</summary>
public sealed class AEEffectCameraUILogic : PlacedEffectUILogic
{
    private const string OBJECT_NAME_INIT = "SetInitialOffsetButton", OBJECT_NAME_END = "SetEndOffsetButton";

    private PushButton[] ends = [];

    /// <summary>Where the action stood when the handle took the rig.</summary>
    private float heldAt;

    /// <summary>The rig of the camera that plays. The handle moves it, and the two buttons keep its pose.</summary>
    public static SceneObject? s_kCurrentAEEffectCameraBlenderObject => AEEffectCamera.PlayingRig;

    private static (Vector3 Position, Vector3 Angles) PoseOf(SceneObject rig) =>
        AEEffectCamera.HeldPose ?? (rig.Node.LocalPosition, Angles.Of(rig.Node.LocalRotation));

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
        Fill(Keys.CAMERA_SELECTED_SEPARATOR, "");
        string stored = Fill(Keys.CAMERA_SELECTED, ""), rig = Given.Text(Keys.CAMERA_PREFAB_PATH);
        BindList("CamerasScrollView", AELists.Cameras, stored, item => item.m_strItemName == stored && item.m_strItemData == rig, item =>
        {
            Set(Keys.CAMERA_SELECTED, item.m_strItemName);
            Set(Keys.CAMERA_SELECTED_SEPARATOR, item.m_strItemSeparator);
            Set(Keys.CAMERA_PREFAB_PATH, item.m_strItemData);
            // The rigs of battles stand as they are, unless somebody has turned them.
            foreach (var key in (ReadOnlySpan<string>)[Keys.CAMERA_OFFSET_INIT_ROT, Keys.CAMERA_OFFSET_END_ROT])
                if (Given.Text(key) == Values.VECTOR3_CAMERA_DEFAULT_ROTATION) Set(key, Values.VECTOR3_ZERO);
            ShowEnds();
            Place();
        });
        ends = [Control<PushButton>(OBJECT_NAME_INIT), Control<PushButton>(OBJECT_NAME_END)];
        BindEnd(0, Keys.CAMERA_OFFSET_INIT_POS, Keys.CAMERA_OFFSET_INIT_ROT);
        BindEnd(1, Keys.CAMERA_OFFSET_END_POS, Keys.CAMERA_OFFSET_END_ROT);
        ShowEnds();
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

    /// <summary>The whole rig may wander: each button keeps the rig's pose for one end of that way. With Shift the rig goes there instead.</summary>
    private void BindEnd(int iIdx, string position, string rotation)
    {
        Fill(position, Values.VECTOR3_ZERO);
        Fill(rotation, Values.VECTOR3_CAMERA_DEFAULT_ROTATION);
        ends[iIdx].Clicked += () =>
        {
            if (!s_kCurrentAEEffectCameraBlenderObject.Exists(out var rig)) return;
            if (InputState.Current.IsKeyHeld(Key.Shift))
            {
                Hold(Given.Vector(position), Given.Vector(rotation, Values.VECTOR3_CAMERA_DEFAULT_ROTATION));
                return;
            }
            var pose = PoseOf(rig);
            Set(position, Text(pose.Position));
            Set(rotation, Text(pose.Angles));
            Box.Commit();
            ShowEnds();
        };

        static string Text(Vector3 value) => FormattableString.Invariant($"{value.X:F3},{value.Y:F3},{value.Z:F3}");
    }

    private void ShowEnds()
    {
        UpdateStoreOffsetTransformButton(0, Given.Text(Keys.CAMERA_OFFSET_INIT_POS), Given.Text(Keys.CAMERA_OFFSET_INIT_ROT));
        UpdateStoreOffsetTransformButton(1, Given.Text(Keys.CAMERA_OFFSET_END_POS), Given.Text(Keys.CAMERA_OFFSET_END_ROT));
    }

    private void UpdateStoreOffsetTransformButton(int iIdx, string strPos, string strRot) =>
        UIUtils.setText(ends[iIdx].Owner.FindBelow("Text"), $"Store Offset {(iIdx == 0 ? "INIT" : "END")}\nPos: {strPos}\nRot: {strRot}");

    private void Hold(Vector3 position, Vector3 angles) => (AEEffectCamera.HeldPose, heldAt) = ((position, angles), Manager.ActionShare);

    protected override void OnFrame()
    {
        base.OnFrame();
        // When the action goes on, so does the rig.
        if (Manager.ActionShare != heldAt) AEEffectCamera.HeldPose = null;
        var hasRig = Given.Text(Keys.CAMERA_PREFAB_PATH) != "";
        foreach (var end in ends) end.Interactable = hasRig && Box.IsTimeOverEvent;
        if (!hasRig) return;
        // It is missing for a moment whenever the preview begins anew.
        if (s_kCurrentAEEffectCameraBlenderObject.Exists(out var rig)) ShowRigHandle(PoseOf(rig));
        else if (!Box.IsTimeOverEvent) AE3DAxis.Instance.Hide();
    }

    private void ShowRigHandle((Vector3 Position, Vector3 Angles) pose) =>
        AE3DAxis.Instance.Set3DAxisActive(E_AS_RIG, pose.Position, ToTurns(pose.Angles), "", (moved, turned) =>
            Hold(ParameterReading.ToVector(moved), turned is null ? pose.Angles : ParameterReading.ToVector(turned) * 360));

    /// <summary>The handle turns half a turn to each side.</summary>
    private static Vector3 ToTurns(Vector3 angles)
    {
        angles /= 360;
        return angles - new Vector3(MathF.Round(angles.X), MathF.Round(angles.Y), MathF.Round(angles.Z));
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        AEEffectCamera.HeldPose = null;
        Manager.Stage.ShowsCinematic = false;
    }

    private void Place()
    {
        if (Given.Text(Keys.CAMERA_PREFAB_PATH) == "")
            ShowHandle(Given.Flag(Keys.IS_MODEL_AROUND) || Given.Flag(Keys.IS_MODEL_ATTACHED) ? E_CAMERA_AT_MODEL : E_CAMERA_IN_BATTLE, Keys.CAMERA_INIT_POS);
    }
}
