using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Economy;

/// <summary>One cell of the scratch card: a reward under a cover that the pointer takes off. The first touch counts.</summary>
public sealed class PopupLotteryScratchImage : Component
{
    private const float TIME = 0.2f, Larger = 1.5f;
    private const int Pixels = 180, Nail = 36;

    [Part("Content")] private SceneObject content = null!;
    [Part("Foreground")] private TextureView mGOForeground = null!;
    [Part("FinalShine")] private SceneObject mGOShineEffect = null!;

    private readonly Picture mTexture = new(Pixels, Pixels, new byte[Pixels * Pixels * 4]);
    private readonly VisualFXManager mFXs = new();
    private Vector2? last;

    public TSingleReward RewardStruct { get; private set; } = null!;
    public bool Scratched { get; private set; }
    public bool Updating => mFXs.Updating;

    public void setUp(TSingleReward reward)
    {
        RewardStruct = reward;
        Rewards.Reward.configureExternal(content, reward, false);
        PaintCover();
        mGOForeground.Texture = mTexture;
        mGOShineEffect.SetActive(false);
    }

    /// <summary>Takes off what the pointer has passed since the last frame.</summary>
    public void scratch()
    {
        var input = InputState.Current;
        if (!input.IsHeld)
        {
            last = null;
            return;
        }
        var area = mGOForeground.RectNode.WorldRect;
        var now = (input.Position - area.Min) / area.Size * Pixels;
        var from = last ?? now;
        last = now;
        var steps = Math.Clamp((int)(Vector2.Distance(from, now) / Nail * 2), 1, 100);
        var touched = false;
        for (var step = 1; step <= steps; step++) touched |= Clear(Vector2.Lerp(from, now, (float)step / steps));
        if (!touched) return;
        Scratched = true;
        mTexture.Version++;
    }

    public void update() => mFXs.update();

    /// <summary>The rest of the cover goes.</summary>
    public void show(float delay = 0) => mFXs.addAlpha(mGOForeground.Owner, TIME, delay, IEaseFunction.eType.E_LINEAL, false, false, 0);

    /// <summary>What was not won is seen for a moment, and goes.</summary>
    public void showAndHide()
    {
        show(World.Current.Random.Range(1f, 2f));
        mFXs.addAlpha(Owner, TIME, TIME + World.Current.Random.Range(2f, 3f), IEaseFunction.eType.E_LINEAL, false, false, 0);
    }

    public void showGlow() => mGOShineEffect.SetActive(true);

    /// <summary>Flies to where the winners meet.</summary>
    public void center(Vector3 place)
    {
        mFXs.addMovement(Owner, TIME, 0, IEaseFunction.eType.E_LINEAL, false, false, place);
        mFXs.addScale(Owner, TIME, 0, IEaseFunction.eType.E_LINEAL, false, false, new Vector3(Larger, Larger, 1));
    }

    private bool Clear(Vector2 middle)
    {
        if (middle.X < 0 || middle.Y < 0 || middle.X >= Pixels || middle.Y >= Pixels) return false;
        for (var y = Math.Max(0, (int)middle.Y - Nail); y <= Math.Min(Pixels - 1, (int)middle.Y + Nail); y++)
            for (var x = Math.Max(0, (int)middle.X - Nail); x <= Math.Min(Pixels - 1, (int)middle.X + Nail); x++)
                if (Vector2.Distance(new(x, y), middle) <= Nail) mTexture.Pixels[((Pixels - 1 - y) * Pixels + x) * 4 + 3] = 0;
        return true;
    }

    /// <summary>Foil with slanting light, round corners and the card's star.</summary>
    private void PaintCover()
    {
        const float corner = 22;
        var theme = Theme.Current;
        var (dull, bright, printed) = (theme.ColourOf("plum"), theme.ColourOf("plum.light"), theme.ColourOf("gold"));
        for (var y = 0; y < Pixels; y++)
            for (var x = 0; x < Pixels; x++)
            {
                var wave = MathF.Sin((x + y) * 0.045f);
                var colour = Colour.Mix(dull, bright, 0.25f + 0.35f * wave * wave + ((x / 6 + y / 6) % 2 == 0 ? 0.05f : 0));
                colour = Colour.Mix(colour, printed, 0.75f * Math.Clamp(InStar(x - Pixels / 2f, Pixels / 2f - y), 0, 1));
                var outside = new Vector2(MathF.Max(0, MathF.Abs(x - Pixels / 2f) - Pixels / 2f + corner),
                    MathF.Max(0, MathF.Abs(y - Pixels / 2f) - Pixels / 2f + corner)).Length()
                    - corner;
                var pixel = mTexture.Pixels.AsSpan((y * Pixels + x) * 4, 4);
                (pixel[0], pixel[1], pixel[2], pixel[3]) = ((byte)(colour.R * 255), (byte)(colour.G * 255),
                    (byte)(colour.B * 255), (byte)(Math.Clamp(-outside, 0, 1) * 255));
            }
        mTexture.Version++;
    }

    /// <summary>How many pixels a place lies inside a star with five points around the middle.</summary>
    private static float InStar(float right, float up)
    {
        const float outer = 56, inner = 25, half = MathF.PI / 5;
        // The ten halves of the star's points are alike, so one is computed.
        var turn = MathF.Abs(MathF.IEEERemainder(MathF.Atan2(right, up), 2 * half));
        var place = new Vector2(MathF.Cos(turn), MathF.Sin(turn)) * MathF.Sqrt(right * right + up * up);
        var edge = Vector2.Normalize(new Vector2(inner * MathF.Cos(half) - outer, inner * MathF.Sin(half)));
        return -((place.X - outer) * edge.Y - place.Y * edge.X);
    }
}
