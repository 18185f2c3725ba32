using Stonewake.Engine.Ui;
using Stonewake.Rules.Arena;

namespace Stonewake.Game.Arena;

/// <summary>A player in the table of a league.</summary>
public sealed class ScreenPVPMainLeaguesItem : IScrollBoxItem
{
    public const string Folder = "UI/Screens/ScreenPVPMain Items/";

    /// <summary>The first places have rows of their own.</summary>
    private const int Looks = 4;

    [Part("Own")] private SceneObject own = null!;
    [Part("Number")] private TextView number = null!;
    [Part("LevelValue")] private TextView level = null!;
    [Part("Username")] private TextView username = null!;
    [Part("Amount")] private TextView amount = null!;
    [Part("VictoryRate")] private TextView victoryRate = null!;
    [Part("DefeatRate")] private TextView defeatRate = null!;
    [Part("Battles")] private TextView battles = null!;

    /// <param name="place">As it is shown.</param>
    /// <param name="placeInLeague">Decides about the look.</param>
    public static void Add(ScrollBox box, int place, int placeInLeague, TPVPLeaderboardEntry entry)
    {
        var row = box.Content.Make<ScreenPVPMainLeaguesItem>($"{Folder}ScreenPVPMainLeaguesItemTier{Math.Min(placeInLeague, Looks)}");
        row.configure(place, entry);
        box.add(row.Owner);
    }

    public void configure(int position, TPVPLeaderboardEntry entry)
    {
        own.SetActive(entry.IsMe);
        // The table is as old as his last contest.
        if (entry.IsMe) entry = entry with { Level = AvatarManager.Instance.Level, UserName = AvatarManager.Instance.Name };
        Write(position, entry.Level, entry.UserName, entry.RankingPoints, entry.WinRatio, entry.LooseRatio, entry.TotalBattles);
    }

    /// <summary>Shows how a row looks before there are players.</summary>
    public void configureTest(int position) => Write(position, 0, "Player" + ArenaTexts.Number(position), 999, 66, 33, 199);

    private void Write(int position, int playerLevel, string name, long points, float won, float lost, long played)
    {
        UIUtils.setText(number, ArenaTexts.Number(position));
        UIUtils.setText(level, playerLevel == 0 ? "N/A" : ArenaTexts.Number(playerLevel));
        UIUtils.setText(username, name);
        UIUtils.setText(amount, ArenaTexts.Number(points));
        UIUtils.setText(victoryRate, ArenaTexts.Percent(won));
        UIUtils.setText(defeatRate, ArenaTexts.Percent(lost));
        UIUtils.setText(battles, ArenaTexts.Battles(played));
    }
}

/// <summary>Begins a tier of the player's league.</summary>
public sealed class ScreenPVPMainLeaguesDivider : IScrollBoxItem
{
    [Part("BG")] private ImageView background = null!;
    [Part("Text")] private TextView title = null!;
    [Part("Loot")] private SceneObject loot = null!;

    public static Colour GetColorBGByTier(string tier) => UIUtils.hexStrtoColor(ColoursOf(tier).Back, false);
    public static Colour GetColorTitleByTier(string tier) => UIUtils.hexStrtoColor(ColoursOf(tier).Title, false);
    public static Colour GetColorTitleShadowByTier(string tier) => UIUtils.hexStrtoColor(ColoursOf(tier).Shadow, false);

    private static (string Back, string Title, string Shadow) ColoursOf(string tier) => tier switch
    {
        "top1Reward" => ("FF00E3", "270023", "C13AA7"),
        "top2Reward" => ("FF9900", "2D1B00", "AC7A26"),
        "top3Reward" => ("00FFA0", "002014", "4EBC3F"),
        "top4Reward" => ("00F4FF", "002627", "41A798"),
        "top5Reward" => ("C3AB8E", "080706", "887D66"),
        _ => ("FFFFFF", "FFFFFF", "FFFFFF"),
    };

    public void configure(string tier, string reward)
    {
        background.Colour = GetColorBGByTier(tier);
        // Dark letters could not be read on it.
        (title.Colour, title.LineColour) = (Colour.White, GetColorTitleByTier(tier));
        UIUtils.setText(title, TranslationsManager.Instance.get(PVPManager.getTIDByTier(tier)));
        PVPManager.getVisualRewardBySku(reward).addLoot(loot, RewardsParser.eUIType.E_INLINE);
    }
}

/// <summary>Begins a league among the best.</summary>
public sealed class ScreenPVPMainLeaguesTop100Divider : IScrollBoxItem
{
    [Part("BG")] private ImageView background = null!;
    [Part("Text")] private TextView title = null!;
    [Part("IconLeague")] private ImageView icon = null!;

    public static Colour GetColorBGByLeague(string sku) => UIUtils.hexStrtoColor(sku switch
    {
        "pvp_league_0013" => "f04efa",
        "pvp_league_0012" => "faa34e",
        "pvp_league_0011" => "4ed8fa",
        "pvp_league_0010" => "fa4e73",
        "pvp_league_0007" or "pvp_league_0008" or "pvp_league_0009" => "f2c970",
        "pvp_league_0004" or "pvp_league_0005" or "pvp_league_0006" => "cdcbc6",
        "pvp_league_0001" or "pvp_league_0002" or "pvp_league_0003" => "e78b63",
        "pvp_league_0000" => "d6ac9f",
        _ => "FFFFFF",
    }, false);

    public void configure(string league)
    {
        background.Colour = GetColorBGByLeague(league);
        UIUtils.setText(title, TranslationsManager.Instance.get(PVPManager.getLeagueTIDBySku(league)));
        icon.Sprite = World.Current.Assets.Load<Sprite>(PVPManager.getLeagueIconBySku(league));
    }
}

/// <summary>A league and below it what it gives.</summary>
public abstract class LeagueCard : IScrollBoxItem
{
    [Part("LeagueIcon")] private ImageView icon = null!;
    [Part("LeagueName")] private TextView leagueName = null!;
    [Part("Rewards")] private SceneObject rewards = null!;
    [Part("Own")] private SceneObject own = null!;

    private TPVPLeague league = null!;

    public void configure(TPVPLeague shown)
    {
        league = shown;
        Owner.Name = league.Sku;
        own.SetActive(league.Sku == PVPManager.Instance.LeagueToBegin);
        icon.Sprite = World.Current.Assets.Load<Sprite>(league.Icon);
        Fill(rewards, league);
    }

    public override void translate() => UIUtils.setText(leagueName, TranslationsManager.Instance.get(league.LeagueNameTID));

    protected abstract void Fill(SceneObject rewards, TPVPLeague league);
}

/// <summary>By the places at the end of a season.</summary>
public sealed class LeaguesRewardsItems : LeagueCard
{
    [Part("PromotionRate")] private SceneObject mGOPromotionRateParent = null!;
    [Part("DemotionRate")] private SceneObject mGODemotionRateParent = null!;
    [Part("PromotionRateText")] private TextView mGOPromotionRateText = null!;
    [Part("DemotionRateText")] private TextView mGODemotionRateText = null!;

    protected override void Fill(SceneObject rewards, TPVPLeague league)
    {
        UIUtils.setGOVisible(mGOPromotionRateParent, league.Promoted > 0);
        UIUtils.setGOVisible(mGODemotionRateParent, league.Demoted > 0);
        UIUtils.setText(mGOPromotionRateText, ArenaTexts.Share(league.Promoted));
        UIUtils.setText(mGODemotionRateText, ArenaTexts.Share(league.Demoted));
        foreach (var (number, tier) in league.Tiers.Index())
            rewards.Node.Make<LeaguesRewardTier>("UI/Popups/PopupPVPLeaguesInfoRewards Items/LeaguesRewardTier").configure(ArenaTexts.Number(number + 1),
                ScreenPVPMainLeaguesDivider.GetColorBGByTier(tier), PVPManager.getVisualRewardBySku(league.rewardByTier(tier)), tier);
    }
}

/// <summary>By victories in a row.</summary>
public sealed class MilestoneLeaguesRewardsItem : LeagueCard
{
    protected override void Fill(SceneObject rewards, TPVPLeague league)
    {
        // The same rows on all cards, so that they can be compared.
        var own = PVPManager.Instance.getWinStreaks();
        foreach (var streak in (own.Count > 0 ? own : league.WinStreaks).OrderDescending())
            rewards.Node.Make<LeaguesRewardTier>("UI/Popups/PopupPVPLeaguesInfoRewards Items/LeaguesRewardTier").configure(ArenaTexts.Number(streak),
                UIUtils.hexStrtoColor(PVPManager.getWinStreakColor(streak)?.TierBGColor ?? "FFFFFF", false),
                PVPManager.getVisualRewardsByWinStreakAndLeague(streak, league.Sku));
    }
}

/// <summary>A tier of places, or victories in a row, and what they bring.</summary>
public sealed class LeaguesRewardTier : Component
{
    [Part("BG")] private ImageView background = null!;
    [Part("NumberBG")] private ImageView plate = null!;
    [Part("Text")] private TextView number = null!;
    [Part("Loot")] private SceneObject loot = null!;

    /// <param name="tier">Empty for victories in a row. Its number is dark, on a plate as dense as that over the places of the tier.</param>
    public void configure(string which, Colour colour, TRewardPack rewards, string tier = "")
    {
        background.Colour = colour;
        UIUtils.setText(number, which);
        plate.Owner.SetActive(tier.Length > 0);
        if (tier.Length > 0)
        {
            plate.Colour = colour;
            number.Colour = ScreenPVPMainLeaguesDivider.GetColorTitleByTier(tier);
            number.LineColour = ScreenPVPMainLeaguesDivider.GetColorTitleShadowByTier(tier);
        }
        rewards.addLoot(loot, RewardsParser.eUIType.E_INLINE);
    }
}

/// <summary>A prize on the way of victories in a row.</summary>
public sealed class MilestoneListItem : IScrollBoxItem
{
    [Part("VictoriesAmount")] private TextView mGOVictoriesAmount = null!;
    [Part("Rewards")] private SceneObject mGORewards = null!;
    [Part("Point")] private ImageView mGOPoint = null!;
    [Part("Line")] private ImageView mGOLine = null!;
    [Part("LineRight")] private ImageView mGOLineRight = null!;
    [Part("LineLeft")] private ImageView mGOLineLeft = null!;
    [Part("LineMiddle")] private ImageView mGOLineMiddle = null!;

    /// <param name="prevWinStreak">The prize before; 0 for the first.</param>
    public void configure(int winStreak, int prevWinStreak)
    {
        UIUtils.setText(mGOVictoriesAmount, ArenaTexts.Number(winStreak));
        ArenaTexts.Paint(mGOVictoriesAmount, PVPManager.getWinStreakColor(winStreak));
        var colour = ArenaTexts.ColourOfRun(winStreak);
        // Deeper than its line, so that the number is read on it.
        mGOPoint.Colour = colour * colour;
        mGOLine.Colour = mGOLineRight.Colour = colour;
        mGOLineLeft.Colour = mGOLineMiddle.Colour = ArenaTexts.ColourOfRun(prevWinStreak);
        PVPManager.Instance.getVisualRewardByWinStreakAndCurrentLeague(winStreak).addLoot(mGORewards, RewardsParser.eUIType.E_INLINE);
        mGOLineLeft.Owner.SetActive(prevWinStreak > 0);
        mGOLineMiddle.Owner.SetActive(prevWinStreak > 0);
    }
}
