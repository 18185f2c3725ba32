namespace Stonewake.Game.Presentation.Timelines;

/// <summary>An effect that shows something made from a template, at once or as soon as the template has come.</summary>
/// <typeparam name="T">What is shown.</typeparam>
public abstract class ShownEffect<T> : IAEEffect where T : class
{
    private bool isAsked, isAnswered;

    /// <summary>Whoever has been cut off meanwhile shows nothing any more.</summary>
    private int question;

    /// <summary>None before it has come, and if it can't be shown.</summary>
    protected T? Shown { get; private set; }

    public override void ConfigureInternals() => (isAsked, isAnswered, Shown) = (false, false, null);

    public override void UpdateEvent(TargetInfo? target)
    {
        if (isAsked) return;
        isAsked = true;
        var own = ++question;
        var path = PathOf(m_kEventJSONData);
        // Nobody sees effects in a battle without pictures.
        if (path == "" || !World.Current.Assets.HasPictures) isAnswered = true;
        else
            EffectTemplates.Load(path, template =>
            {
                if (own != question) return;
                isAnswered = true;
                if (m_kEventsController.Exists() && template != null) Shown = Show(template, target);
            });
    }

    public override bool ResetEffect()
    {
        if (!isAnswered && isAsked) return false;
        if (Shown is not null) Hide(Shown);
        Shown = null;
        return true;
    }

    public override void Forget() => question++;

    /// <summary>Empty for nothing.</summary>
    protected abstract string PathOf(JsonObject parameters);
    protected abstract T? Show(ObjectTemplate template, TargetInfo? target);
    protected abstract void Hide(T shown);

    /// <summary>Inside the interface it must be on the layer of the model's own canvas.</summary>
    protected void TakeLayer(SceneObject thing)
    {
        var body = m_kAffectedGO.FindChild("Model");
        if (body != null && Layers.Name(body.Layer) is var layer and not Constants.Layer.MODELS) UIUtils.setLayer(thing, layer);
    }
}
