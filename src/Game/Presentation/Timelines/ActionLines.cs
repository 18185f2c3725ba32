using System.Globalization;
using Stonewake.Engine.Recipes;
using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>
/// The lines of actions. Times are milliseconds since the begin of the action; "at" and "from" say when, "for" how long.
/// <code>
/// clip NAME             speed 1.5 start .2 blend 80 curve slow|even|brake
/// go target|middle|home share .8 curve brake turn target|home|not
/// hit                   quiet (shows no numbers)  effects (lands effects only)
/// repeat                targets  times 2 window 300 500
/// show EFFECT           on target|targets|team|BONE, else on the model itself; place x y z  turn x y z  size 1.2  lasting  free  mirrored
///                       stays (does not go with the model)  before (in front of everything)
///                       lands 714 (begins so much earlier that it is felt at that moment)
/// throw EFFECT          along PATH  on BONE  place x y z  looking
/// trail NAME            between BONE BONE
/// sound NAME            own (of this element only)  common
/// voice MOOD            of the model: hello, attack, hurt, happy, sleep
/// look EFFECT           of the model, such as CREATURE_SET_FROST; with KEY=VALUE for things of the arena
/// camera CLIP           rig PATH, else a generic one  fov 25  on self|target|all|clip  place x y z  follows  speed 1
/// </code>
/// Any line takes "with KEY=VALUE ..." for what has no word here, "muted", "beyond" (lies behind the end and does not play), and "row 1" for its place
/// on the timeline of the editor, if that is not the first free one.
/// </summary>
public static partial class ActionLines
{
    private const string Effects = "Scene/Effects/", Sounds = Constants.Path.COMMON_SPELLS_AUDIO_RESOURCES_PATH + "/", Paths = "Scene/Projectiles/Paths";
    private const int Moment = 20, Blend = 80, AnyRow = -1;

    /// <summary>Effects on targets stand where the way from the attacker ends.</summary>
    private const string AtTarget = "0,0,0.5";

    /// <summary>Effects are drawn to be seen from the side of the stage.</summary>
    internal const string StageTurn = "0,0.25,0";

    /// <summary>In the box of a model, counted so that 0.25 is its foot and 0.75 its top.</summary>
    private static readonly Vector3 Foot = new(0, 0.25f, 0), Middle = new(0, 0.5f, 0);

    internal static readonly RecipeWords Words = new(
        "game chance at from for lands speed start blend curve share turn times window on place size along between rig fov with row behaviour path bone",
        "quiet effects targets lasting free mirrored stays before looking own common follows muted beyond");

    /// <param name="action">To which the line belongs.</param>
    /// <param name="hitOf">When an effect is felt, in milliseconds from its begin.</param>
    internal static ActionEvent Read(RecipeLine line, CharacterAction action, Func<string, float> hitOf)
    {
        var happening = Read(line, action.m_iNeutralActionTimeMS, hitOf);
        if (happening.m_iAEEffectTrackIndex == AnyRow) happening.m_iAEEffectTrackIndex = FirstFreeRow(happening, action.m_kActionEvents);
        return happening;
    }

    /// <summary>Events of one kind that overlap stand below each other.</summary>
    internal static int FirstFreeRow(ActionEvent happening, IEnumerable<ActionEvent> earlier)
    {
        var row = 0;
        while (earlier.Any(other => other.m_strAEEffectName == happening.m_strAEEffectName && other.m_iAEEffectTrackIndex == row
            && other.Overlaps(happening.m_fStartingTime, happening.m_fDurationTime))) row++;
        return row;
    }

    private static ActionEvent Read(RecipeLine line, float length, Func<string, float> hitOf)
    {
        var from = line.Has("lands") ? Math.Max(line.Number("lands", 0) - hitOf(Effects + line.Name), 0) : line.Number("at", line.Number("from", 0));
        var given = new JsonObject();
        var effect = line.Kind switch
        {
            "clip" => nameof(AEEffectAnimation),
            "go" => nameof(AEEffectTransform),
            "hit" => nameof(AEEffectHit),
            "repeat" => nameof(AEEffectRepeater),
            "show" => nameof(AEEffectParticle2D),
            "throw" => nameof(AEEffectProjectile),
            "trail" => nameof(AEEffectTrail),
            "sound" or "voice" => nameof(AEEffectSound),
            "look" => nameof(AEEffectScene),
            "camera" => nameof(AEEffectCamera),
            _ => throw line.Error("no action can do this")
        };
        var lasts = line.Number("for", UsualLength(effect, length - from));
        switch (line.Kind)
        {
            case "clip": Clip(line, given, lasts); break;
            case "go": Go(line, given); break;
            case "hit":
                given[Keys.HIT_TRIGGER_VISUAL_DAMAGE] = Text(!line.Has("quiet"));
                given[Keys.HIT_ONLY_INGREDIENTS] = Text(line.Has("effects"));
                break;
            case "repeat": Repeat(line, given, length); break;
            case "show": Show(line, given); break;
            case "throw": Throw(line, given); break;
            case "trail":
                (given[Keys.TRAIL_PATH], given[Keys.TRAIL_SELECTED]) = (Effects, line.Name);
                (given[Keys.TRAIL_INIT_POINT], given[Keys.TRAIL_END_POINT]) = (line.Words("between")[0], line.Words("between")[1]);
                break;
            case "sound":
                given[Keys.SOUND_SELECTED] = line.Name.Contains('/') ? line.Name : Sounds + line.Name;
                if (line.Has("own")) given[Keys.SOUND_PLAY_AS_NON_COMMON] = Values.TRUE;
                if (line.Has("common")) given[Keys.SOUND_PLAY_AS_COMMON] = Values.TRUE;
                break;
            case "voice": given[Keys.SOUND_SELECTED] = AESoundsController.Voice + line.Name; break;
            case "look": given[Keys.SCENE_EFFECT_SELECTED] = line.Name; break;
            case "camera": Camera(line, given); break;
        }
        foreach (var (key, value) in Given(line)) given[key] = value!.DeepClone();
        return new ActionEvent
        {
            m_strAEEffectName = effect,
            m_fStartingTime = from / length,
            m_fDurationTime = lasts / length,
            m_iAEEffectTrackIndex = line.Count("row", AnyRow),
            m_bMuted = line.Has("muted"),
            m_bStretchEnabled = !line.Has("beyond"),
            Line = line.LineNumber,
            m_strAEEffectJSONData = given.ToJsonString()
        };
    }

    /// <summary>What is written as KEY=VALUE. A key may have "_" for a blank.</summary>
    internal static JsonObject Given(RecipeLine line)
    {
        var given = new JsonObject();
        foreach (var word in line.Words("with"))
            if (word.Split('=', 2) is [var key, var value]) given[key.Replace('_', ' ')] = value;
        return given;
    }

    /// <param name="rest">From its begin to the end of the action.</param>
    private static float UsualLength(string effect, float rest) => effect switch
    {
        nameof(AEEffectAnimation) or nameof(AEEffectRepeater) or nameof(AEEffectScene) or nameof(AEEffectCamera) => rest,
        nameof(AEEffectTransform) => 200,
        nameof(AEEffectProjectile) or nameof(AEEffectTrail) => 300,
        _ => Moment
    };

    private static void Clip(RecipeLine line, JsonObject given, float lasts)
    {
        given[Keys.ANIM_SELECTED] = line.Name;
        given[Keys.ANIM_SPEED] = Text(line.Number("speed", 1));
        given[Keys.INITIAL_OFFSET] = Text(line.Number("start", 0));
        given[Keys.BLEND_TIME] = Text(Math.Min(line.Number("blend", Blend) / lasts, 1));
        given[Keys.CURVE_INDEX] = Curve(line, "even");
    }

    private static void Go(RecipeLine line, JsonObject given)
    {
        given[Keys.POSITION_TO] = line.Name switch
        {
            "target" => Values.TARGET,
            "middle" => Values.TARGET_AVERAGE,
            "home" => Values.INIT_POS,
            _ => throw line.Error("there is no such place")
        };
        given[Keys.TRANSFORM_DEST] = Text(line.Number("share", 1));
        given[Keys.ROTATE_TO] = line.Word("turn", line.Name == "home" ? "home" : "target") switch
        {
            "target" => Values.TARGET,
            "home" => Values.ORIGIN,
            _ => Values.NOTHING
        };
        given[Keys.CURVE_INDEX] = Curve(line, "brake");
    }

    private static void Repeat(RecipeLine line, JsonObject given, float length)
    {
        given[Keys.ALL_TARGETS] = Text(line.Has("targets"));
        given[Keys.REPEATS] = Text(line.Number("times", 0));
        var window = line.Numbers("window", 0, length);
        (given[Keys.REPEAT_L_POS], given[Keys.REPEAT_R_POS]) = (Text(window[0] / length), Text(window[1] / length));
    }

    private static void Show(RecipeLine line, JsonObject given)
    {
        (given[Keys.PARTICLE_PATH], given[Keys.PARTICLE_SELECTED]) = (Effects, line.Name);
        given[Keys.PARTICLE_SCALE] = Text(line.Number("size", 1));
        given[Keys.PARTICLE_ROTATION] = line.Has("turn") ? Text(line.Vector("turn", Vector3.Zero) / 360) : StageTurn;
        given[Keys.PARTICLE_OFFSET] = Text(line.Vector("place", line.Has("on") ? Vector3.Zero : Foot));
        given[AEEffectParticle2D.Fits] = Values.TRUE;
        given[Keys.PERMANENT] = Text(line.Has("lasting"));
        given[Keys.FREE_TRANSFORM] = Text(line.Has("free"));
        given[Keys.STAY_IN_PLACE] = Text(line.Has("stays"));
        given[Keys.FLIP_X] = Text(line.Has("mirrored"));
        given[Keys.OVERLAY] = Text(line.Has("before"));
        switch (line.Word("on", ""))
        {
            case "": (given[Keys.IS_MODEL_AROUND], given[Keys.IGNORE_PARENT_ROTATION]) = (Values.TRUE, Values.TRUE); break;
            case "target" or "targets" or "team":
                given[Keys.ATTACK_ALL] = Text(line.Word("on", "") == "team");
                given[Keys.ALL_TARGETS] = Text(line.Word("on", "") == "targets");
                if (!line.Has("place")) given[Keys.PARTICLE_OFFSET] = AtTarget;
                break;
            case var bone: (given[Keys.IS_BONE_ATTACHED], given[Keys.SELECTED_BONE]) = (Values.TRUE, bone); break;
        }
    }

    private static void Throw(RecipeLine line, JsonObject given)
    {
        (given[Keys.PROJECTILE_PATH], given[Keys.PROJECTILE_SELECTED]) = (Effects, line.Name);
        (given[Keys.PROJECTILE_PREFAB_PATH], given[Keys.PROJECTILE_BEHAVIOUR_SELECTED]) = (Paths, line.Word("along", "Arc"));
        given[Keys.PROJECTILE_OFFSET] = Text(line.Vector("place", line.Has("on") ? Vector3.Zero : Middle));
        given[Keys.IS_ROTATE_LOOK_AT] = Text(line.Has("looking"));
        if (line.Has("on")) (given[Keys.IS_BONES_ORIGIN], given[Keys.SELECTED_BONE]) = (Values.TRUE, line.Word("on", ""));
    }

    private static void Camera(RecipeLine line, JsonObject given)
    {
        given[Keys.CAMERA_SELECTED] = line.Name;
        given[Keys.CAMERA_PREFAB_PATH] = line.Word("rig", "");
        given[Keys.FOV] = Text(line.Number("fov", 25));
        given[Keys.ANIM_SPEED] = Text(line.Number("speed", 1));
        given[Keys.CAMERA_INIT_POS] = Text(line.Vector("place", Vector3.Zero));
        (given[Keys.CAMERA_OFFSET_INIT_ROT], given[Keys.CAMERA_OFFSET_END_ROT]) = (Values.VECTOR3_ZERO, Values.VECTOR3_ZERO);
        given[Keys.IS_MODEL_ATTACHED] = Text(line.Has("follows"));
        given[Keys.CAMERA_LOOK_AT] = line.Word("on", "clip") switch
        {
            "self" => Values.LOOK_AT_SELF,
            "target" => Values.LOOK_AT_TARGET,
            "all" => Values.LOOK_AT_AVERAGE,
            _ => Values.LOOK_AT_ANIM
        };
    }

    private static string Curve(RecipeLine line, string otherwise) =>
        Array.IndexOf(["slow", "even", "brake"], line.Word("curve", otherwise)) is >= 0 and var curve
            ? Text(curve)
            : throw line.Error("there is no such curve");

    private static string Text(bool flag) => flag ? Values.TRUE : Values.FALSE;
    private static string Text(float number) => number.ToString(CultureInfo.InvariantCulture);
    private static string Text(Vector3 place) => FormattableString.Invariant($"{place.X},{place.Y},{place.Z}");
}
