namespace Stonewake.Game.Ui.Navigation;

/// <summary>Puts the usual things where a template has named places for them: the shop, a way back, and currency counters.</summary>
public sealed class CommonReplacements : Component
{
    private const string BackButton = "UI/Prefabs/Navigation/ButtonsBackClose/BackButton";

    private readonly Dictionary<Currency.eType, SceneObject> mCounters = [];
    private readonly VisualFXManager mFXs = new();
    private IBackButton? mBackButton;

    public void setBackMode(IBackButton.eType type)
    {
        if (mBackButton.Exists()) mBackButton.setMode(type);
    }

    /// <summary>Where the counter of a currency stands in the world.</summary>
    public Vector3 getAnchorPoint(Currency.eType type) => mCounters.TryGetValue(type, out var counter) ? counter.Node.Position : default;

    public void remove(Currency.eType type)
    {
        if (mCounters.Remove(type, out var counter)) counter.DestroyNow();
    }

    /// <summary>Lets a counter swell and shrink once.</summary>
    public void glowCurrency(Currency.eType type, float time, float delay)
    {
        if (!mCounters.TryGetValue(type, out var counter)) return;
        mFXs.clear();
        mFXs.addScale(counter, time, delay, IEaseFunction.eType.E_SIN_PI, false, false, counter.Node.LocalScale * 1.5f);
    }

    protected override void OnCreated()
    {
        foreach (var node in Node.Descendants.ToArray())
        {
            var name = node.Owner.Name;
            if (name == "Shop") Put(Currency.get2DShopAsset(), node);
            else if (name == "Back" && mBackButton == null && Put(BackButton, node).Exists(out var button)) mBackButton = button.Get<IBackButton>();
            else if (name.EndsWith("Anchor", StringComparison.Ordinal))
                for (var type = Currency.eType.E_SOFT; type < Currency.eType.E_COUNT; type++)
                    if (Currency.getAnchorName(type) == name && !mCounters.ContainsKey(type) && Put(Currency.get2DAsset(type), node).Exists(out var counter))
                        mCounters[type] = counter;
        }
    }

    protected override void OnFrame() => mFXs.update();

    private static SceneObject? Put(string path, Node place)
    {
        var template = World.Current.Assets.Load<ObjectTemplate>(path);
        return template == null ? null : template.Create(place);
    }
}
