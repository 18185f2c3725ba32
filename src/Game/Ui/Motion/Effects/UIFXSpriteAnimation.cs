using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Motion;

/// <summary>Shows pictures one after the other: those in its list, or the numbered ones of a path ("Path01" to "Path12").</summary>
public sealed class UIFXSpriteAnimation : LoopingTrigger
{
    private double? began;

    [TemplateField] public List<Sprite> Sprites { get; set; } = [];
    [TemplateField] public string Path { get; set; } = "";
    [TemplateField] public int From { get; set; } = 1;
    [TemplateField] public int To { get; set; }
    [TemplateField] public int FPS { get; set; } = 24;

    /// <summary>The name that holds the picture which is just shown.</summary>
    [TemplateField] public string StopTrigger { get; set; } = "";

    public float Duration => FPS > 0 ? Sprites.Count / (float)FPS : 0;
    public bool UpdatingAnimation => began is { } start && (Loop || World.Current.Clock.RealTime < start + Duration);

    public override void execute(string trigger)
    {
        if (trigger == Trigger) began = World.Current.Clock.RealTime + Delay;
        else if (trigger == StopTrigger) stop();
    }

    public override void stop() => began = null;

    protected override void Build(VisualFXManager fxs) { }

    protected override void OnCreated()
    {
        if (Path.Length == 0) return;
        Sprites = [];
        for (var i = From; i <= To; i++)
            if (World.Current.Assets.Load<Sprite>($"{Path}{i:00}").Exists(out var picture)) Sprites.Add(picture);
    }

    protected override void OnFrame()
    {
        var passed = World.Current.Clock.RealTime - began;
        if (passed is not >= 0 || Sprites.Count == 0) return;
        var frame = (int)(passed.Value * FPS);
        var picture = Sprites[Loop ? frame % Sprites.Count : Math.Min(frame, Sprites.Count - 1)];
        if (Get<ImageView>().Exists(out var image)) image.Sprite = picture;
        else if (Get<TextureView>().Exists(out var view)) view.Texture = picture.Texture;
    }
}
