using System.Numerics;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Places;

/// <summary>Where a wave is fought: the camera, and by how many degrees both teams and the camera are turned around the stage.</summary>
public sealed record WavePoint(Vector3 Camera, Vector3 Look, float Turn);

/// <summary>The flight of the camera to the first wave.</summary>
public sealed record IntroMove(Vector3 From, Vector3 Look, float Seconds)
{
    /// <summary>Camera and look point at a moment; it starts fast and settles softly.</summary>
    public (Vector3 Camera, Vector3 Look) At(float seconds, WavePoint wave)
    {
        var left = MathF.Pow(1 - Math.Clamp(seconds / Seconds, 0, 1), 3);
        return (Vector3.Lerp(wave.Camera, From, left), Vector3.Lerp(wave.Look, Look, left));
    }
}

/// <summary>Everything about a place that colours light and air.</summary>
public sealed record Air
{
    public static readonly Air Default = new();

    /// <summary>Towards the sun, and the colours of its light, of the shade and of lit edges.</summary>
    public Vector3 Sun { get; init; } = Vector3.Normalize(new Vector3(-0.55f, 0.85f, -0.75f));
    public Vector3 SunColour { get; init; } = new(1, 0.97f, 0.9f);
    public Vector3 Shade { get; init; } = new(0.60f, 0.55f, 0.78f);
    public Vector3 Rim { get; init; } = new(1, 0.96f, 0.92f);

    public Vector3 SkyTop { get; init; } = new(0.3f, 0.5f, 0.9f);
    public Vector3 SkyMiddle { get; init; } = new(0.6f, 0.8f, 1);
    public Vector3 SkyLow { get; init; } = new(1, 0.95f, 0.85f);
    public Vector3 CloudColour { get; init; } = Vector3.One;
    public Vector3 CloudShade { get; init; } = new(0.7f, 0.7f, 0.85f);
    public float Clouds { get; init; } = 0.5f;
    public float Stars { get; init; }
    public float Aurora { get; init; }

    /// <summary>Place of the sun or moon on the sky, its size, its halo.</summary>
    public Vector4 Disc { get; init; }
    public Vector3 DiscColour { get; init; } = Vector3.One;

    /// <summary>Where fog begins, where it is full, how thick it is.</summary>
    public Vector3 Fog { get; init; } = new(16, 60, 0.9f);
    /// <summary>Height of ground mist, its softness, its thickness.</summary>
    public Vector3 Mist { get; init; } = new(0, 1, 0);
    public float Bloom { get; init; } = 0.5f;

    /// <summary>How strongly lamps colour what stands around them: little by day, fully at night.</summary>
    public float Lamps { get; init; } = 1;
}

/// <summary>What a place lends to everything that stands in it, and what there is to see.</summary>
public sealed class Place : Asset
{
    public string Title { get; init; } = "";
    public Air Air { get; set; } = new();
    public List<Lamp> Lamps { get; } = [];
    public List<WavePoint> Waves { get; } = [];
    public IntroMove? Intro { get; set; }

    /// <summary>The ground around the stage as a picture; the last value of each point is its own light.</summary>
    public Picture? FineGround { get; set; }

    /// <summary>Where battles are fought, what lamps throw on the same part of the ground: for surfaces that are given it as their light map.</summary>
    public Picture? LampLight { get; set; }
    public static Vector4 LampLightPlace => LampMap.Place;

    /// <summary>Land, plants and buildings, water, and what moves in the air: the children of an inert object.</summary>
    public SceneObject? Parts { get; set; }
}
