namespace Stonewake.Game.Assets;

/// <summary>The store's packs, in which a program may bring its bundles of assets.</summary>
public interface IAssetPacks
{
    /// <returns>The bundle's file; null if no pack has it.</returns>
    Task<string?> Retrieve(string assetBundleName);
}

/// <summary>This system's store delivers no packs.</summary>
public sealed class NoAssetPacks : IAssetPacks
{
    public Task<string?> Retrieve(string assetBundleName) => Task.FromResult<string?>(null);
}
