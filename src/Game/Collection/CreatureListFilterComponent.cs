namespace Stonewake.Game.Collection;

/// <summary>What the player wants to see of his creatures.</summary>
public sealed class CreatureListFilterComponent(string filter) : TLevelFilter(filter)
{
    private readonly bool mFavoriteCreatures = filter.Split(';').Contains("favorite"), mNonFavoriteCreatures = filter.Split(';').Contains("non_favorite");

    /// <summary>Both together say nothing.</summary>
    public override bool isValid(CreatureData? cd) =>
        cd is not null && (mFavoriteCreatures == mNonFavoriteCreatures || mFavoriteCreatures == cd.IsFavorite) && base.isValid(cd);
}
