using System.Globalization;
using Stonewake.Engine.Recipes;
using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>The way back: what an event would say in a file.</summary>
public static partial class ActionLines
{
    private const string With = "with", Lands = "lands";
    private static readonly string[] Moments = ["at", "from", Lands];

    /// <summary>Parameters that only tell where a list of the editor had a thing.</summary>
    private static readonly string[] OfLists = ["Separator", "FromModel"];

    /// <summary>What the player takes for a parameter that is missing. Otherwise that is nothing: no, 0 or an empty text.</summary>
    private static readonly Dictionary<string, string> Usual = new()
    {
        [Keys.SCENE_EFFECT_OBJECT] = "1", [Keys.SCENE_EFFECT_PROBABILITY] = "1", [Keys.SCENE_EFFECT_ACTION_TO_PLAY] = Constants.Actions.IDLE
    };

    /// <summary>A line by its parts. Flags have no values; what goes without saying has no keyword.</summary>
    private sealed record Parts(string Kind, string Name)
    {
        public Dictionary<string, string[]> Words { get; } = [];

        public void Add(string key, params string[] values) => Words[key] = values;

        public void AddIf(bool wanted, string key, params string[] values)
        {
            if (wanted) Words[key] = values;
        }

        public override string ToString() =>
            string.Join(' ', Words.SelectMany(static word => word.Value.Prepend(word.Key)).Prepend(Name).Prepend(Kind).Where(static word => word != ""));
    }

    /// <summary>An event for which nothing was chosen yet does nothing, so no line can stand for it.</summary>
    internal static bool CanWrite(ActionEvent happening) =>
        happening.m_strAEEffectName is AEEffectHit.Name or AEEffectRepeater.Name or nameof(AEEffectTransform) || NameOf(happening) != "";

    /// <summary>A new line for an event.</summary>
    /// <param name="action">To which the event belongs.</param>
    /// <param name="forAll">Makes a name that belongs to one element fit all of them.</param>
    internal static string Write(ActionEvent happening, CharacterAction action, Func<string, float> hitOf, Func<string, string>? forAll = null)
    {
        var parts = PartsOf(happening, action, hitOf, "");
        if (forAll is null) return parts.ToString();
        var written = new Parts(parts.Kind, parts.Name == "" ? "" : forAll(parts.Name));
        // What strikes somebody is felt at the same moment, whatever its element needs until then.
        if (parts.Kind == "show" && written.Name != parts.Name && parts.Words.GetValueOrDefault("on") is ["target" or "targets" or "team"])
            parts = PartsOf(happening, action, hitOf, Lands);
        foreach (var (key, values) in parts.Words) written.Add(key, Array.ConvertAll(values, value => forAll(value)));
        return written.ToString();
    }

    /// <summary>The line with what has changed; everything else stays as its author wrote it.</summary>
    /// <param name="line">As it stands in the file.</param>
    /// <param name="before">The event and its action as the line has them.</param>
    internal static string Change(string line, (ActionEvent Event, CharacterAction Action) before,
        (ActionEvent Event, CharacterAction Action) now, Func<string, float> hitOf, Func<string, string> forAll)
    {
        var comment = line.IndexOf("//", StringComparison.Ordinal);
        var said = comment < 0 ? line : line[..comment];
        var original = new RecipeLine(said, Words);
        var moment = Array.Find(Moments, original.Has) ?? "";
        Parts old = PartsOf(before.Event, before.Action, hitOf, moment), next = PartsOf(now.Event, now.Action, hitOf, moment);
        if (old.ToString() == next.ToString()) return line;

        var written = new Parts(next.Kind, next.Name == old.Name && original.Names.Length > 0 ? original.Name : next.Name == "" ? "" : forAll(next.Name));
        foreach (var key in original.Keywords.Union(next.Words.Keys))
        {
            var (was, becomes) = (old.Words.GetValueOrDefault(key), next.Words.GetValueOrDefault(key));
            if (original.Has(key) && (becomes is null ? was is null : was is not null && was.SequenceEqual(becomes))) written.Add(key, original.Words(key));
            else if (becomes is not null) written.Add(key, Array.ConvertAll(becomes, value => forAll(value)));
        }
        var start = said[..(said.Length - said.TrimStart().Length)];
        return start + written + said[said.TrimEnd().Length..] + (comment < 0 ? "" : line[comment..]);
    }

    internal static string Write(DecorationData decoration)
    {
        var parts = new Parts("decoration", decoration.m_strDecorationVisualsName);
        parts.AddIf(decoration.m_strDecorationBehaviour != "", "behaviour", decoration.m_strDecorationBehaviour);
        parts.AddIf(decoration.m_strDecorationPath != "", "path", decoration.m_strDecorationPath);
        parts.AddIf(decoration.m_strDecorationBoneAttached != "", "bone", decoration.m_strDecorationBoneAttached);
        var given =
            (JsonReading.Parse(decoration.m_strDecorationJSONData) as JsonObject ?? []).Select(
                static one => $"{one.Key.Replace(' ', '_')}={one.Value.AsText().Replace(" ", "")}").ToArray();
        parts.AddIf(given.Length > 0, With, given);
        return parts.ToString();
    }

    private static string NameOf(ActionEvent happening)
    {
        var given = happening.Parameters;
        return given.Text(happening.m_strAEEffectName switch
        {
            nameof(AEEffectAnimation) => Keys.ANIM_SELECTED,
            nameof(AEEffectParticle2D) => Keys.PARTICLE_SELECTED,
            nameof(AEEffectProjectile) => Keys.PROJECTILE_SELECTED,
            nameof(AEEffectTrail) => Keys.TRAIL_SELECTED,
            nameof(AEEffectSound) => Keys.SOUND_SELECTED,
            nameof(AEEffectScene) => Keys.SCENE_EFFECT_SELECTED,
            nameof(AEEffectCamera) => Keys.CAMERA_SELECTED,
            _ => ""
        });
    }

    /// <param name="moment">The word with which the line says when: new ones choose the usual one.</param>
    private static Parts PartsOf(ActionEvent happening, CharacterAction action, Func<string, float> hitOf, string moment)
    {
        float length = action.m_iNeutralActionTimeMS;
        float from = MathF.Round(happening.m_fStartingTime * length), lasts = MathF.Round(happening.m_fDurationTime * length);
        var given = happening.Parameters;
        var said = happening.m_strAEEffectName switch
        {
            nameof(AEEffectAnimation) => Clip(given, NameOf(happening), lasts),
            nameof(AEEffectTransform) => Go(given),
            nameof(AEEffectHit) => Hit(given),
            nameof(AEEffectRepeater) => Repeat(given, length),
            nameof(AEEffectParticle2D) => Show(given, NameOf(happening)),
            nameof(AEEffectProjectile) => Throw(given, NameOf(happening)),
            nameof(AEEffectTrail) => Trail(given, NameOf(happening)),
            nameof(AEEffectSound) => Sound(given, NameOf(happening)),
            nameof(AEEffectScene) => new Parts("look", NameOf(happening)),
            nameof(AEEffectCamera) => Camera(given, NameOf(happening)),
            var other => throw new InvalidDataException($"Files have no word for {other}.")
        };
        var parts = new Parts(said.Kind, said.Name);
        if (moment == "") moment = parts.Kind is "hit" or "show" or "sound" or "voice" ? "at" : "from";
        if (moment == Lands) parts.Add(Lands, Text(from + MathF.Round(hitOf(Effects + parts.Name))));
        else parts.AddIf(from != 0, moment, Text(from));
        parts.AddIf(lasts != UsualLength(happening.m_strAEEffectName, length - from), "for", Text(lasts));
        foreach (var (key, values) in said.Words) parts.Add(key, values);
        var row = FirstFreeRow(happening, action.m_kActionEvents.TakeWhile(other => other != happening));
        parts.AddIf(happening.m_iAEEffectTrackIndex != row, "row", Text(happening.m_iAEEffectTrackIndex));
        parts.AddIf(happening.m_bMuted, "muted");
        parts.AddIf(!happening.m_bStretchEnabled, "beyond");
        AddOthers(parts, given, length, hitOf);
        return parts;
    }

    /// <summary>Whatever the line so far would not bring back.</summary>
    private static void AddOthers(Parts parts, JsonObject given, float length, Func<string, float> hitOf)
    {
        var back = Read(new RecipeLine(parts.ToString(), Words), length, hitOf).Parameters;
        var others = given.Select(static one => one.Key).Union(back.Select(static one => one.Key))
            .Where(key => !OfLists.Any(key.EndsWith) && !IsSame(key, given.Text(key), back.Text(key)))
            .Select(key => $"{key.Replace(' ', '_')}={given.Text(key).Replace(" ", "")}").ToArray();
        parts.AddIf(others.Length > 0, With, others);
    }

    /// <summary>Whether the player can tell two values of a parameter apart.</summary>
    private static bool IsSame(string key, string one, string other)
    {
        if (one == other) return true;
        float[] a = ToNumbers(one), b = ToNumbers(other);
        return a.Length == b.Length && a.Zip(b).All(static pair => MathF.Abs(pair.First - pair.Second) < 0.002f);

        float[] ToNumbers(string text)
        {
            if (text is "" && Usual.TryGetValue(key, out var usual)) text = usual;
            if (text is "" or Values.FALSE) return [0, 0, 0];
            var numbers = Array.ConvertAll(text.Split(','),
                static part => float.TryParse(part, CultureInfo.InvariantCulture, out var number) ? number : float.NaN);
            return numbers.Length == 1 ? [numbers[0], numbers[0], numbers[0]] : numbers;
        }
    }

    private static Parts Clip(JsonObject given, string name, float lasts)
    {
        var parts = new Parts("clip", name);
        AddNumber(parts, "speed", given, Keys.ANIM_SPEED, 1);
        AddNumber(parts, "start", given, Keys.INITIAL_OFFSET, 0);
        var blend = (float)given.Number(Keys.BLEND_TIME);
        parts.AddIf(lasts > 0 && MathF.Abs(Math.Min(Blend / lasts, 1) - blend) > 1e-4f, "blend", Text(MathF.Round(blend * lasts)));
        AddCurve(parts, given, "even");
        return parts;
    }

    private static Parts Go(JsonObject given)
    {
        var parts = new Parts("go", given.Text(Keys.POSITION_TO) switch { Values.TARGET => "target", Values.TARGET_AVERAGE => "middle", _ => "home" });
        AddNumber(parts, "share", given, Keys.TRANSFORM_DEST, 1);
        var turn = given.Text(Keys.ROTATE_TO) switch { Values.TARGET => "target", Values.ORIGIN => "home", _ => "not" };
        parts.AddIf(turn != (parts.Name == "home" ? "home" : "target"), "turn", turn);
        AddCurve(parts, given, "brake");
        return parts;
    }

    private static Parts Hit(JsonObject given)
    {
        var parts = new Parts("hit", "");
        parts.AddIf(!given.Flag(Keys.HIT_TRIGGER_VISUAL_DAMAGE), "quiet");
        parts.AddIf(given.Flag(Keys.HIT_ONLY_INGREDIENTS), "effects");
        return parts;
    }

    private static Parts Repeat(JsonObject given, float length)
    {
        var parts = new Parts("repeat", "");
        parts.AddIf(given.Flag(Keys.ALL_TARGETS), "targets");
        AddNumber(parts, "times", given, Keys.REPEATS, 0);
        float from = MathF.Round((float)given.Number(Keys.REPEAT_L_POS) * length), to = MathF.Round((float)given.Number(Keys.REPEAT_R_POS) * length);
        parts.AddIf(from != 0 || to != length, "window", Text(from), Text(to));
        return parts;
    }

    private static Parts Show(JsonObject given, string name)
    {
        var parts = new Parts("show", name);
        var bone = given.Flag(Keys.IS_BONE_ATTACHED) ? given.Text(Keys.SELECTED_BONE) : "";
        var on = bone != "" ? bone
            : given.Flag(Keys.IS_MODEL_AROUND) ? ""
            : given.Flag(Keys.ATTACK_ALL) ? "team"
            : given.Flag(Keys.ALL_TARGETS) ? "targets"
            : "target";
        parts.AddIf(on != "", "on", on);
        AddNumber(parts, "size", given, Keys.PARTICLE_SCALE, 1);
        AddPlace(parts, "place", given.Vector(Keys.PARTICLE_OFFSET), on == "" ? Foot : bone != "" ? Vector3.Zero : ParameterReading.ToVector(AtTarget));
        AddPlace(parts, "turn", given.Vector(Keys.PARTICLE_ROTATION) * 360, ParameterReading.ToVector(StageTurn) * 360);
        foreach (var (word, key) in new[]
        {
            ("lasting", Keys.PERMANENT), ("free", Keys.FREE_TRANSFORM), ("mirrored", Keys.FLIP_X), ("stays", Keys.STAY_IN_PLACE), ("before", Keys.OVERLAY)
        })
            parts.AddIf(given.Flag(key), word);
        return parts;
    }

    private static Parts Throw(JsonObject given, string name)
    {
        var parts = new Parts("throw", name);
        var bone = given.Flag(Keys.IS_BONES_ORIGIN) ? given.Text(Keys.SELECTED_BONE) : "";
        parts.AddIf(given.Text(Keys.PROJECTILE_BEHAVIOUR_SELECTED) is not ("" or "Arc"), "along", given.Text(Keys.PROJECTILE_BEHAVIOUR_SELECTED));
        parts.AddIf(bone != "", "on", bone);
        AddPlace(parts, "place", given.Vector(Keys.PROJECTILE_OFFSET), bone != "" ? Vector3.Zero : Middle);
        parts.AddIf(given.Flag(Keys.IS_ROTATE_LOOK_AT), "looking");
        return parts;
    }

    private static Parts Trail(JsonObject given, string name)
    {
        var parts = new Parts("trail", name);
        parts.Add("between", given.Text(Keys.TRAIL_INIT_POINT, Values.UNKNOWN), given.Text(Keys.TRAIL_END_POINT, Values.UNKNOWN));
        return parts;
    }

    private static Parts Sound(JsonObject given, string name)
    {
        var isVoice = name.StartsWith(AESoundsController.Voice, StringComparison.Ordinal);
        var parts = new Parts(isVoice ? "voice" : "sound",
            isVoice ? name[AESoundsController.Voice.Length..] : name.StartsWith(Sounds, StringComparison.Ordinal) ? name[Sounds.Length..] : name);
        parts.AddIf(!isVoice && given.Flag(Keys.SOUND_PLAY_AS_NON_COMMON), "own");
        parts.AddIf(!isVoice && given.Flag(Keys.SOUND_PLAY_AS_COMMON), "common");
        return parts;
    }

    private static Parts Camera(JsonObject given, string name)
    {
        var parts = new Parts("camera", name);
        parts.AddIf(given.Text(Keys.CAMERA_PREFAB_PATH) != "", "rig", given.Text(Keys.CAMERA_PREFAB_PATH));
        parts.AddIf(given.Text(Keys.CAMERA_LOOK_AT, Values.LOOK_AT_ANIM) != Values.LOOK_AT_ANIM, "on",
            given.Text(Keys.CAMERA_LOOK_AT) switch { Values.LOOK_AT_SELF => "self", Values.LOOK_AT_TARGET => "target", _ => "all" });
        AddNumber(parts, "fov", given, Keys.FOV, 25);
        AddNumber(parts, "speed", given, Keys.ANIM_SPEED, 1);
        AddPlace(parts, "place", given.Vector(Keys.CAMERA_INIT_POS), Vector3.Zero);
        parts.AddIf(given.Flag(Keys.IS_MODEL_ATTACHED), "follows");
        return parts;
    }

    private static void AddNumber(Parts parts, string word, JsonObject given, string key, float usual)
    {
        var number = (float)given.Number(key);
        parts.AddIf(number != usual, word, Short(number));
    }

    private static void AddPlace(Parts parts, string word, Vector3 place, Vector3 usual) =>
        parts.AddIf(Vector3.Distance(place, usual) > 1e-4f, word, Short(place.X), Short(place.Y), Short(place.Z));

    private static void AddCurve(Parts parts, JsonObject given, string usual)
    {
        string curve = given.Int(Keys.CURVE_INDEX) switch { 0 => "slow", 1 => "even", _ => "brake" };
        parts.AddIf(curve != usual, "curve", curve);
    }

    /// <summary>Short, as authors write it: ".8".</summary>
    internal static string Short(float number)
    {
        var text = number.ToString("0.####", CultureInfo.InvariantCulture);
        return text.StartsWith("0.", StringComparison.Ordinal) ? text[1..] : text.StartsWith("-0.", StringComparison.Ordinal) ? "-" + text[2..] : text;
    }
}
