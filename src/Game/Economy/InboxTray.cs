using System.Globalization;

namespace Stonewake.Game.Economy;

/// <summary>The letters of one category, in the order of their arrival.</summary>
public sealed class InboxTray
{
    private readonly OrderedDictionary<string, Letter> mLetters = [];

    public int Count => mLetters.Count;
    public IEnumerable<Letter> Letters => mLetters.Values;
    public Letter? getAt(int index) => (uint)index < (uint)mLetters.Count ? mLetters.GetAt(index).Value : null;
    public Letter? get(string id) => mLetters.GetValueOrDefault(id);
    public void deleteLetter(string id) => mLetters.Remove(id);

    /// <summary>A letter of a source or a good that nobody knows is left out.</summary>
    public void addLetter(JsonNode? node)
    {
        if (!new[] { "id", "src", "type", "qty", "creation", "validUntil" }.All(node.Has)) return;
        var (source, type) = (Letter.SourceStrToEnum(node.Text("src")), TSingleReward.strToEnum(node.Text("type")));
        if (source == Letter.eSource.unknown || type == TSingleReward.eRewardType.none) return;
        mLetters[node.Text("id")] = new(node.Text("id"), source, type, node.Int("qty"), node.Long("creation") / 1000, node.Long("validUntil") / 1000)
        {
            Prize = node.Text("prize")
        };
    }

    /// <summary>A reward that the server keeps until it is collected. Its times are seconds since 1970.</summary>
    public sealed record Letter(string ID, Letter.eSource Source, TSingleReward.eRewardType RewardType, int Amount, long Creation, long ValidUntil)
    {
        /// <summary>Where a reward comes from. The names are the texts of the server.</summary>
        public enum eSource { dmi, ach, evs, dlo, mre, shp, dshp, norv, gtc, mshp, sct, qst, wst, rds, unknown, inb, btl, afk, bpass, landExpeditions }

        /// <summary>The formula of what has no amount: somebody, or a rune.</summary>
        public string Prize { get; init; } = "";

        public bool IsRewardCreature => RewardType == TSingleReward.eRewardType.creature;
        public bool IsRuneCreature => RewardType == TSingleReward.eRewardType.rune;
        public bool IsRewardEnergy => RewardType == TSingleReward.eRewardType.energy;
        public string RewardStr => Prize.Length > 0 ? Prize : $"{RewardType}:{Amount.ToString(CultureInfo.InvariantCulture)}";
        public bool Expired => ValidUntil - TimeUtils.NowServerDouble < 0;

        /// <summary>How long it waits.</summary>
        public string TimeStr
        {
            get
            {
                var left = (long)Math.Max(0, ValidUntil - TimeUtils.NowServerDouble);
                return left > TimeUtils.HOUR_TO_SECONDS ? TimeUtils.getLongTime(left) : TranslationsManager.Instance.get("TID_LESS_HOUR");
            }
        }

        /// <summary>The text id of the title.</summary>
        public string TID => Source switch
        {
            eSource.dmi => "TID_INBOX_SOURCE_DAILY_MISSIONS",
            eSource.ach => "TID_INBOX_SOURCE_ACHIEVEMENTS",
            eSource.evs => "TID_INBOX_SOURCE_EVENTS",
            eSource.dlo => "TID_INBOX_SOURCE_DAILY_LOTTERY",
            eSource.mre => "TID_INBOX_SOURCE_DAILY_REWARD",
            eSource.shp => "TID_INBOX_SOURCE_SHOP",
            eSource.dshp => "TID_INBOX_SOURCE_DAILY_PACKS",
            eSource.norv => "TID_INBOX_SOURCE_NORVANE",
            eSource.mshp => "TID_INBOX_SOURCE_MAGICAL_SHOP",
            eSource.sct => "TID_INBOX_SOURCE_SELLING_CREATURES",
            eSource.qst => "TID_INBOX_SOURCE_QUESTS",
            eSource.wst or eSource.btl => "TID_INBOX_SOURCE_BATTLE",
            eSource.rds => "TID_INBOX_SOURCE_RAIDS",
            _ => "",
        };

        public static eSource SourceStrToEnum(string text) =>
            text is "dmi" or "ach" or "evs" or "dlo" or "mre" or "shp" or "dshp" or "mshp"
                or "sct" or "qst" or "norv" or "wst" or "rds" or "landExpeditions"
                ? Enum.Parse<eSource>(text)
                : eSource.unknown;

        /// <summary>Grants the letter's reward. The letter itself is taken away by whoever collects it.</summary>
        public void collect()
        {
            var rewards = RewardsParser.getRewards(RewardStr);
            rewards.getAndTrackRewardsFromInbox(Source);
            rewards.noteOutcome("inbox/collect", eSource.inb);
        }
    }
}
