namespace Stonewake.RandomBattles.Rules;

/// <summary>An aura works for the side on which its holder fights.</summary>
internal sealed class AurasFollowTheirHolders : IRule
{
    public IEnumerable<string> Broken(Scene battle)
    {
        foreach (var isEnemy in (bool[])[false, true])
            foreach (var aura in SceneAurasManager.Instance.Of(isEnemy))
                if (aura.Holder.Exists(out var holder) && holder.IsEnemy != isEnemy) yield return $"the aura of {holder.Name()} works for the other side";
    }
}
