/*
 * Starts timed changes of a scene object: its place, scale, rotation, size, fill, alpha, texture
 * window, lights, glow, material colour or scroll position. Each method packs its timing arguments
 * into an FXTiming and hands it on with the values, mostly to a helper for that property,
 * otherwise straight to AddPath or Add with a path or accessors. The change then runs as an
 * IVisualFX, which waits out the delay, eases the share of the way and writes the value at each
 * update. setInitialValueWhenRestart matters only together with loop.
 */
using System.Runtime.CompilerServices;
using static Stonewake.Game.Ui.Motion.IVisualFX.eVisualFXType;

namespace Stonewake.Game.Ui.Motion;

/// <summary>What can be changed. Without a start value a change begins at what the target has now.</summary>
public sealed partial class VisualFXManager
{
    /// <summary>World positions unless they are said to be local ones.</summary>
    public void addMovement(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop,
        bool setInitialValueWhenRestart, Vector3 from, Vector3 to, bool local = false, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Move(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), from, to, local);

    /// <summary>
    /// Chosen when a single vector is given. What may follow it is a bool or a clock, which cannot
    /// be taken for a second vector, so this pair needs no overload priority as addAlpha does.
    /// </summary>
    public void addMovement(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop,
        bool setInitialValueWhenRestart, Vector3 to, bool local = false, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Move(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), null, to, local);

    /// <summary>Local positions of an interface element are relative to its anchors.</summary>
    public void addMovementRT(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop,
        bool setInitialValueWhenRestart, Vector3 from, Vector3 to, bool local = false, ICrono.eType type = ICrono.eType.E_FIXED) =>
        MoveRT(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), from, to, local);

    /// <summary>
    /// Relies on the position that IVisualFX.Init captures, and that happens before the delay runs.
    /// If something else moves the element during the delay, the change still begins at the earlier
    /// place.
    /// </summary>
    public void addMovementRT(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop,
        bool setInitialValueWhenRestart, Vector3 to, bool local = false, ICrono.eType type = ICrono.eType.E_FIXED) =>
        MoveRT(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), null, to, local);

    /// <summary>From where the target stands.</summary>
    public void addMovementOffset(SceneObject? parent, float time, float delay, IEaseFunction.eType function,
        bool loop, bool setInitialValueWhenRestart, Vector3 offsets, ICrono.eType type = ICrono.eType.E_FIXED) =>
        AddPath(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type),
            E_MOVEMENT_OFFSET, true, (start, share) => Three(start) + offsets * share);

    /// <summary>
    /// The offset is a distance, not a goal. With loop, setInitialValueWhenRestart and a curve that
    /// ends at 1, an offset of 10 has added up to 30 after three rounds, because each round starts
    /// from what the last one left. Without the recapture each round jumps back to the first start.
    /// </summary>
    public void addMovementOffsetRT(SceneObject? parent, float time, float delay, IEaseFunction.eType function,
        bool loop, bool setInitialValueWhenRestart, Vector3 offsets, ICrono.eType type = ICrono.eType.E_FIXED) =>
        OffsetRT(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), offsets);

    /// <summary>A way that bends to the side. An amplitude of pi is one arc.</summary>
    public void addSinMovement(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop, bool setInitialValueWhenRestart,
        Vector3 from, Vector3 to, float amplitude, float height, bool local = false, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Wave(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), from, to, amplitude, height, local);

    /// <summary>
    /// The amplitude is an angle in radians and the height is the size of the bend, as the formula
    /// in addSinX shows. With pi and 50, half of the way gives sin(pi / 2) * 50, which is 50 to the
    /// side, and the end is back on the line.
    /// </summary>
    public void addSinMovement(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop,
        bool setInitialValueWhenRestart, Vector3 to, float amplitude, float height, bool local = false, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Wave(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), null, to, amplitude, height, local);

    /// <summary>From side to side.</summary>
    public void addSinX(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop,
        bool setInitialValueWhenRestart, float amplitude, float height, bool local = false, ICrono.eType type = ICrono.eType.E_FIXED) =>
        AddPath(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), E_MOVEMENT, local,
            (start, share) => Three(start) + new Vector3(MathF.Sin(share * amplitude) * height, 0, 0));

    /// <summary>
    /// The spline describes the whole way, so there is neither a start value nor a choice of local
    /// positions. The ease decides how far along it the target is, and back or elastic curves can
    /// ask for a share below 0 or above 1.
    /// </summary>
    public void addMovementBezierSpline(SceneObject? parent, float time, float delay, IEaseFunction.eType function,
        bool loop, bool setInitialValueWhenRestart, BezierSpline spline, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Follow(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), spline);

    /// <summary>
    /// A curve that ends at 0 finishes at the start value and not at the goal. E_SIN_PI thus makes
    /// a pulse: it reaches the goal at half time and is back at the end.
    /// </summary>
    public void addScale(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop,
        bool setInitialValueWhenRestart, Vector3 from, Vector3 to, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Scale(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), from, to);

    /// <summary>
    /// Take care with loop here. If setInitialValueWhenRestart is true, the second round starts
    /// from the scale that the first one left; for a curve that ends at 1 this is already the goal,
    /// and nothing seems to move. If it is false, each round starts from the scale captured first.
    /// </summary>
    public void addScale(SceneObject? parent, float time, float delay, IEaseFunction.eType function,
        bool loop, bool setInitialValueWhenRestart, Vector3 to, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Scale(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), null, to);

    /// <summary>In degrees. The shortest way turns by half a turn at most.</summary>
    public void addRotation(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop,
        bool setInitialValueWhenRestart, Vector3 from, Vector3 to, bool shortest, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Turn(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), from, to, shortest);

    /// <summary>
    /// The present rotation may be any angle, so the choice of way matters more here. From 350 to
    /// 10 degrees the shortest way is 20 forwards, while the plain difference of the numbers is 340
    /// backwards.
    /// </summary>
    public void addRotation(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop,
        bool setInitialValueWhenRestart, Vector3 to, bool shortest, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Turn(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), null, to, shortest);

    /// <summary>
    /// A time of 0 sets the size at once: the timer counts as finished, so the first update after
    /// any delay writes the end value. Such a change ends there even with loop, because IVisualFX
    /// repeats only if the time is not 0.
    /// </summary>
    public void addSizeDelta(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop,
        bool setInitialValueWhenRestart, Vector2 from, Vector2 to, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Resize(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), from, to);

    /// <summary>
    /// Runs on real time unless told otherwise, so it goes on while the game is paused. Pass
    /// E_VARIABLE for a change that should stand still with the game.
    /// </summary>
    public void addSizeDelta(SceneObject? parent, float time, float delay, IEaseFunction.eType function,
        bool loop, bool setInitialValueWhenRestart, Vector2 to, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Resize(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), null, to);

    /// <summary>For images only.</summary>
    [OverloadResolutionPriority(1)]
    public void addFillAmount(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop,
        bool setInitialValueWhenRestart, float from, float to, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Fill(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), from, to);

    /// <summary>
    /// Meant for one number, alone or with a clock. Two numbers such as 1, 0 would fit here as
    /// well, since the constant 0 converts to an enum; the priority of the other overload makes
    /// them a start and a goal.
    /// </summary>
    public void addFillAmount(SceneObject? parent, float time, float delay, IEaseFunction.eType function,
        bool loop, bool setInitialValueWhenRestart, float to, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Fill(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), null, to);

    /// <summary>Moves the part of a texture that is seen.</summary>
    public void addUVs(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop,
        bool setInitialValueWhenRestart, Vector2 offsets, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Window(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), offsets);

    /// <summary>From -1 or without a start it begins at the present alpha.</summary>
    // Or else the 0 of "1, 0" would be taken for the kind of clock.
    [OverloadResolutionPriority(1)]
    public void addAlpha(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop,
        bool setInitialValueWhenRestart, float from, float to, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Fade(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), from == -1 ? null : from, to);

    /// <summary>
    /// A number followed by a member of eType comes here despite the lower priority, because an
    /// enum member does not convert to float. Null is also what the other overload makes of -1, so
    /// Fade sees no difference between the two.
    /// </summary>
    public void addAlpha(SceneObject? parent, float time, float delay, IEaseFunction.eType function,
        bool loop, bool setInitialValueWhenRestart, float to, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Fade(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), null, to);

    /// <summary>
    /// A curve that overshoots, such as E_BACK_OUT, asks for a share above 1 and so for a colour
    /// beyond the goal. Choose one that stays between 0 and 1, such as E_QUAD_OUT, if the channels
    /// must keep to their range.
    /// </summary>
    public void addLightColor(SceneObject? parent, float time, float delay, IEaseFunction.eType function, bool loop,
        bool setInitialValueWhenRestart, Colour from, Colour to, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Shine(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), from, to);

    /// <summary>
    /// A colour has no number like the -1 of addLightIntensity and addLightStrength to stand for
    /// the present value, so leaving out the start takes an overload of its own.
    /// </summary>
    public void addLightColor(SceneObject? parent, float time, float delay, IEaseFunction.eType function,
        bool loop, bool setInitialValueWhenRestart, Colour to, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Shine(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), null, to);

    /// <summary>The halo that a camera draws around what is bright.</summary>
    public void addGlowEffectColor(SceneObject? parent, float time, float delay, IEaseFunction.eType function,
        bool loop, bool setInitialValueWhenRestart, Colour from, Colour to, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Glow(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), from, to);

    /// <summary>
    /// Both overloads end in Glow and differ only in the null start, so a change to how the halo is
    /// coloured belongs there and not here.
    /// </summary>
    public void addGlowEffectColor(SceneObject? parent, float time, float delay, IEaseFunction.eType function,
        bool loop, bool setInitialValueWhenRestart, Colour to, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Glow(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), null, to);

    /// <summary>From -1 it begins at the present intensity.</summary>
    public void addLightIntensity(SceneObject? parent, float time, float delay, IEaseFunction.eType function,
        bool loop, bool setInitialValueWhenRestart, float from, float to, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Add<LightSource>(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), E_LIGHT_INTENSITY,
            static light => Four(light.Intensity), static (light, value) => light.Intensity = value.X, from == -1 ? null : Four(from), Four(to));

    /// <summary>How dark the light's shadows are. From -1 it begins at what they are now.</summary>
    public void addLightStrength(SceneObject? parent, float time, float delay, IEaseFunction.eType function,
        bool loop, bool setInitialValueWhenRestart, float from, float to, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Add<LightSource>(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), E_LIGHT_STRENGTH,
            static light => Four(light.ShadowStrength), static (light, value) => light.ShadowStrength = value.X, from == -1 ? null : Four(from), Four(to));

    /// <summary>
    /// With loop and a curve that ends at 1, the colour jumps from the goal back to the start at
    /// each round. E_SIN_PI closes the round without a jump, as it begins and ends at the start
    /// colour; E_PERIODIC_LINEAL does so from the goal, touching the start colour at half time.
    /// </summary>
    public void addMeshRendererMaterialColor(SceneObject? parent, float time, float delay, IEaseFunction.eType function,
        bool loop, bool setInitialValueWhenRestart, Colour from, Colour to, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Dye(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), from, to);

    /// <summary>
    /// The last colour stays when the change is over: IVisualFX then drops its timer and writes
    /// nothing more. The earlier colour does not come back by itself.
    /// </summary>
    public void addMeshRendererMaterialColor(SceneObject? parent, float time, float delay, IEaseFunction.eType function,
        bool loop, bool setInitialValueWhenRestart, Colour to, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Dye(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type), null, to);

    /// <summary>From the start of a scroll box to its end.</summary>
    public void addScroll(SceneObject? parent, float time, float delay, IEaseFunction.eType function,
        bool loop, bool setInitialValueWhenRestart, ICrono.eType type = ICrono.eType.E_FIXED) =>
        Scroll(new(parent, time, delay, function, loop, setInitialValueWhenRestart, type));
}
