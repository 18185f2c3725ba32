namespace Stonewake.Game.Assets;

/// <summary>Collects the bundles that some groups and addresses need.</summary>
public sealed class AddressablesBatchHandle
{
    private static AddressablesManager Addresses => AddressablesManager.Instance;

    public List<string> GroupIds { get; } = [];
    public List<string> DependencyIds { get; } = [];

    /// <summary>Those without which it does not go.</summary>
    public List<string> MandatoryDependencyIds { get; } = [];

    /// <summary>Those that have to be downloaded.</summary>
    public List<string> RemoteDependencyIds => DependencyIds.FindAll(AddressablesManager.isDependencyIdDownloadable);

    public void AddGroup(string groupId, bool mandatory)
    {
        if (groupId.Length == 0 || GroupIds.Contains(groupId)) return;
        GroupIds.Add(groupId);
        AddDependencyIds(AddressablesManager.GetAssetBundlesGroupDependencyIds(groupId), mandatory);
    }

    public void AddAddressable(string addressableId, string variant, bool mandatory) =>
        AddDependencyIds(Addresses.GetDependencyIds(addressableId, variant), mandatory);

    /// <summary>What no catalog knows is left out.</summary>
    public void AddDependencyIds(IEnumerable<string> dependencyIds, bool mandatory)
    {
        var known = dependencyIds.Where(AddressablesManager.ExistsDependencyId).Distinct().ToArray();
        DependencyIds.AddRange(known.Except(DependencyIds).ToArray());
        if (mandatory) MandatoryDependencyIds.AddRange(known.Except(MandatoryDependencyIds).ToArray());
    }
}
