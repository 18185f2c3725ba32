using System.Numerics;
using Raylib_cs;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Places;

namespace Stonewake.Engine.Desktop.Drawing;

/// <summary>What a place lends to the shaders: its air, its painted sky, the fine picture of its ground, and the shadows of what never moves.</summary>
internal sealed unsafe class PlaceLight : IDisposable
{
    private const int SkyWidth = 3072, SkyHeight = 1280, SkySteps = 8, ShadowSize = 2048;
    // Powers of two: without a graphics card each other size costs a pause when its smaller copies are made.
    private const int PlainSkyWidth = 2048, PlainSkyHeight = 1024;
    private const float ShadowSpan = 27;

    private readonly Air air;
    private readonly PaintedPicture sky;
    private readonly int skyStep;
    private readonly TextureStore textures;
    private readonly Picture? fine, lamps;
    private uint ground, still, stillMap, moving, movingMap;

    /// <param name="coarseness">More than 1 for small pictures, and on machines that take their time to paint.</param>
    public PlaceLight(Place? place, TextureStore textures, PictureTools tools, int coarseness)
    {
        this.textures = textures;
        air = place?.Air ?? Air.Default;
        (fine, lamps) = (place?.FineGround, place?.LampLight);
        var (width, height) = coarseness == 1 ? (SkyWidth, SkyHeight) : (PlainSkyWidth / coarseness, PlainSkyHeight / coarseness);
        skyStep = height / SkySteps;
        sky = new PaintedPicture(tools, "Shaders/Picture/Sky", width, height, SetSky);
        // The sun looks down on the stage; its depths run from -1 to 1.
        var centre = new Vector3(0, 0, 2);
        ToSun = Matrix4x4.CreateLookAtLeftHanded(air.Sun * 40 + centre, centre, Vector3.UnitY)
            * new Matrix4x4(2 / ShadowSpan, 0, 0, 0, 0, 2 / ShadowSpan, 0, 0, 0, 0, 2 / 80f, 0, 0, 0, -1, 1);
    }

    public Air Air => air;
    public uint Sky => sky.Texture;
    public bool IsReady => sky.IsReady && (fine is null || ground != 0);
    public Matrix4x4 ToSun { get; }
    public bool HasStillShadows => still != 0;

    /// <summary>Does one of the steps that take the time of a frame.</summary>
    public void Prepare()
    {
        if (!sky.IsReady) sky.Paint(skyStep);
        // It is sent once, however often the place comes into sight.
        else if (fine is not null) ground = textures.Find(fine)!.Texture;
    }

    /// <summary>Draws depths into a map; the scenery's once, the fighters' in every frame.</summary>
    public void CastShadows(bool ofScenery, Action draw)
    {
        ref var map = ref ofScenery ? ref still : ref moving;
        if (map == 0) map = ofScenery ? PictureTools.ShadowTarget(ShadowSize, out stillMap) : PictureTools.ShadowTarget(ShadowSize, out movingMap);
        Rlgl.EnableFramebuffer(map);
        Rlgl.Viewport(0, 0, ShadowSize, ShadowSize);
        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.ClearScreenBuffers();
        Rlgl.DisableBackfaceCulling();
        draw();
        Rlgl.EnableBackfaceCulling();
        Rlgl.DisableFramebuffer();
    }

    /// <summary>Gives a program everything that does not change from object to object.</summary>
    public void Share(GpuProgram program, Lens lens, float time, uint white)
    {
        program.Set("eye", lens.Eye);
        program.Set("toPicture", lens.ToPicture);
        program.Set("time", time);
        program.Set("sun", air.Sun);
        program.Set("sunColour", air.SunColour);
        program.Set("shade", air.Shade);
        program.Set("rimColour", air.Rim);
        program.Set("fog", air.Fog);
        program.Set("mist", air.Mist);
        program.Set("toSun", ToSun);
        program.Set("fineSpan", ground == 0 ? 0 : Ground.FineSpan);
        program.Bind("skyPicture", sky.Texture, 8);
        program.Bind("stillShadows", stillMap == 0 ? white : stillMap, 9);
        program.Bind("movingShadows", movingMap == 0 ? white : movingMap, 10);
        program.Bind("fineGround", ground == 0 ? white : ground, 11);
        program.Bind("lampLight", lamps is null ? white : textures.Find(lamps)!.Texture, 12);
    }

    /// <summary>Without moving shadows the old ones must not stay.</summary>
    public void ForgetMovingShadows()
    {
        if (moving == 0) return;
        Rlgl.UnloadFramebuffer(moving);
        Rlgl.UnloadTexture(movingMap);
        (moving, movingMap) = (0, 0);
    }

    public void Dispose()
    {
        ForgetMovingShadows();
        sky.Dispose();
        if (still == 0) return;
        Rlgl.UnloadFramebuffer(still);
        Rlgl.UnloadTexture(stillMap);
    }

    private void SetSky(GpuProgram program)
    {
        program.Set("skyTop", air.SkyTop);
        program.Set("skyMiddle", air.SkyMiddle);
        program.Set("skyLow", air.SkyLow);
        program.Set("disc", air.Disc);
        program.Set("discColour", air.DiscColour);
        program.Set("cloudColour", air.CloudColour);
        program.Set("cloudShade", air.CloudShade);
        program.Set("more", new Vector3(air.Clouds, air.Stars, air.Aurora));
    }
}
