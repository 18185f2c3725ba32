using System.Globalization;
using Stonewake.Rules.Summoning;

namespace Stonewake.Game.Campaign;

/// <summary>How many runes the player may carry.</summary>
public sealed partial class LimitationsManager
{
    /// <summary>With the limits of a game whose table cannot be read.</summary>
    [Table("runesLimitationDefinitions")]
    private sealed record TSettings(int RunesAttached = 600, int SoftRunesInventory = 300, int HardRunesInventory = 350);

    private ContentData<TSettings> mSettings = null!;
    private ContentData<TGatcha> mGatchaManagement = null!;
    private int mGameRunesFree, mGameRunesAttached;

    public static LimitationsManager Instance => SingletonManager.Get<LimitationsManager>();

    /// <summary>The runes must be counted again.</summary>
    public bool RunesAreDirty { get; private set; } = true;

    public int RunesAttached => mSettings.Data.RunesAttached;

    /// <summary>Beyond it nothing is kept that falls in a battle.</summary>
    public int SoftRunesInventory => mSettings.Data.SoftRunesInventory;
    public int HardRunesInventory => mSettings.Data.HardRunesInventory;

    public int GameRunesFree
    {
        get
        {
            CountRunes();
            return mGameRunesFree;
        }
    }

    public int GameRunesAttached
    {
        get
        {
            CountRunes();
            return mGameRunesAttached;
        }
    }

    public bool isFreeUnderLimit(int offset) => offset + GameRunesFree < SoftRunesInventory;
    public bool isAttachedUnderLimit(int offset) => offset + GameRunesAttached < RunesAttached;
    public string textFree(int offset) => Write("TID_GLYPH_LIMITATION_INVENTORY", GameRunesFree, SoftRunesInventory, isFreeUnderLimit(0));
    public string textAttached(int offset) => Write("TID_GLYPH_LIMITATION_ENGRAVED", GameRunesAttached, RunesAttached, isAttachedUnderLimit(0));

    /// <summary>Any creature that a small or medium napstone may hold; empty for the others.</summary>
    public string getGatchaSku(GatchaManager.eRewardSize rewardSize)
    {
        var limits = mGatchaManagement.Data;
        var creatures = rewardSize switch
        {
            GatchaManager.eRewardSize.E_SMALL => limits.SmallStoneCreatures,
            GatchaManager.eRewardSize.E_MEDIUM => limits.MediumStoneCreatures,
            _ => [],
        };
        return creatures.Count == 0 ? "" : creatures[RandomMD5.Instance.nextInt(creatures.Count)];
    }

    public void addContentCategories()
    {
        mGatchaManagement = GameContentManager.Instance.addContent<TGatcha>(Fill, "Content/gatchaLimitationDefinitions");
        mSettings = GameContentManager.Instance.addContent<TSettings>(Fill, "Content/runesLimitationDefinitions");
    }

    public void runesDirty() => RunesAreDirty = true;

    private void CountRunes()
    {
        if (!RunesAreDirty) return;
        (mGameRunesFree, RunesAreDirty) = (RuneManager.Instance.countNotEngraved, false);
        mGameRunesAttached = RuneManager.Instance.Obtained.Count - mGameRunesFree;
    }

    private static string Write(string label, int count, int cap, bool isUnderLimit)
    {
        var numbers = string.Create(CultureInfo.InvariantCulture, $"{count}/{cap}");
        return TranslationsManager.Instance.get(label) + (isUnderLimit ? " " + numbers : $"<color=ember> {numbers}</color>");
    }

    private static void Fill(string category, ref TGatcha content) =>
        content = DefinitionsManager.SharedInstance.Table<TGatcha>().FirstOrDefault() ?? new("", [], [], "", "");

    private static void Fill(string category, ref TSettings content) =>
        content = DefinitionsManager.SharedInstance.Records<TSettings>(category).FirstOrDefault() ?? content ?? new TSettings();
}
