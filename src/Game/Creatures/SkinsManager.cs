namespace Stonewake.Game.Creatures;

/// <summary>Other looks for creatures.</summary>
public sealed class SkinsManager
{
    public static SkinsManager Instance => SingletonManager.Get<SkinsManager>();

    public List<string> ObtainedSkins { get; private set; } = [];

    public void loadPersistence(JsonNode? obtained) => ObtainedSkins = [.. (obtained as JsonArray ?? []).Select(static skin => skin.AsText())];
    public void addSkin(string skinSku) => ObtainedSkins.Add(skinSku);

    public void update() { }
}
