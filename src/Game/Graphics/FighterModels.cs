namespace Stonewake.Game.Graphics;

/// <summary>
/// Has the models of a battle built on other threads, and keeps them as long as it lasts: neither its beginning nor a new wave waits for them.
/// </summary>
public sealed class FighterModels : Component
{
    private const int Soon = 1;

    private readonly List<IPending> needed = [], later = [];

    public bool AreReady => needed.TrueForAll(static model => model.IsDone);

    /// <param name="fighters">Skus, ids or descriptions of creatures.</param>
    /// <param name="isNeeded">The battle cannot begin without them.</param>
    public void Prepare(IEnumerable<string> fighters, bool isNeeded)
    {
        foreach (var fighter in fighters)
        {
            if (CreatureManager.Instance.get(SkuIn(fighter)) is not { AnimationPath: not "" } creature) continue;
            Prepare(CharacterHelper.GetAnimatorCreaturePath(creature), isNeeded);
            (isNeeded ? needed : later).AddRange(CharacterHelper.LoadActions(creature));
        }
    }

    public void PrepareAvatar()
    {
        foreach (var piece in CharacterHelper.AvatarPieces()) Prepare(piece, isNeeded: true);
    }

    private void Prepare(string path, bool isNeeded) =>
        (isNeeded ? needed : later).Add(World.Current.Assets.LoadAsync<ObjectTemplate>(path, isNeeded ? Soon : 0));

    private static string SkuIn(string fighter)
    {
        var named = fighter.Split(',').FirstOrDefault(static piece => piece.StartsWith("sku:", StringComparison.Ordinal)
            || piece.StartsWith("ally:", StringComparison.Ordinal));
        return named is null ? fighter : named[(named.IndexOf(':') + 1)..];
    }
}
