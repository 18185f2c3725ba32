namespace Stonewake.Game.Battle.Scenes;

/// <summary>Bounds and offset of the chance to resist a harmful effect.</summary>
public sealed class GlobalVariablesManager
{
    [Table("resistanceAccuracyValue")]
    private sealed record TConstants([WhenEmpty(1)] float Floor, [WhenEmpty(1)] float Roof, [WhenEmpty(1)] float Balancer);

    private ContentData<TConstants> constants = null!;

    public static GlobalVariablesManager Instance => SingletonManager.Get<GlobalVariablesManager>();

    public float ResistanceAccuracyFloor => constants.Data.Floor;
    public float ResistanceAccuracyRoof => MathF.Max(constants.Data.Floor, constants.Data.Roof);
    public float ResistanceAccuracyBalancer => constants.Data.Balancer;

    public void addContentCategories() => constants = GameContentManager.Instance.addContent<TConstants>(Fill, "Content/resistanceAccuracyValue");

    private static void Fill(string category, ref TConstants content) =>
        content = DefinitionsManager.SharedInstance.Records<TConstants>(category).LastOrDefault() ?? new TConstants(0, 1, 0);
}
