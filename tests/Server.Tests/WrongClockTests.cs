/*
 * Starts the game while the clock is wrong, sets the clock right again, and checks that letters,
 * stamps and errands are as they should be. Changing Clock.Now alone does nothing that a test
 * could see: the server meets the wrong date only when Letters or Stamps asks it something, so
 * those calls are steps of the tests as well as readings. The last test plays with the whole game
 * through PlayedGame instead, and moves time with Pass.
 */
using Stonewake.Rules.Wire;

namespace Stonewake.Server.Tests;

public sealed class WrongClockTests() : ServerTest(static settings => settings with { HasRichPlayers = true })
{
    [Fact]
    public void A_clock_that_was_far_ahead_for_one_start_takes_neither_letters_nor_stamps()
    {
        var (letters, stamps) = (Letters(), Stamps());
        Assert.True(letters.Length > 0 && stamps > 0);
        Clock.Now += TimeSpan.FromDays(40);
        Assert.Equal(0, Stamps());
        Assert.Empty(Letters().Intersect(letters));
        Clock.Now -= TimeSpan.FromDays(40);
        Assert.Equal(stamps, Stamps());
        var kept = Letters();
        // No old letter may be missing; new ones are allowed.
        Assert.Empty(letters.Except(kept));
        // What was reached came by letter meanwhile, and is there once.
        Assert.True(kept.Length > letters.Length);
        Clock.Now += TimeSpan.FromDays(1);
        // The number is not looked at. The call lets the server meet the next day before the
        // letters are compared.
        Stamps();
        Assert.Equal(kept, Letters());
    }

    // From 10 January the three rows lead to 1 February, 27 February and 31 March. The date is
    // fixed because from a later day or an earlier one they could fall into other months.
    [Theory, InlineData(22), InlineData(48), InlineData(80)]
    public void A_clock_that_stood_in_another_month_for_one_start_ends_no_sash(int daysAhead)
    {
        Clock.Now = new(2027, 1, 10, 20, 0, 0, TimeSpan.Zero);
        var stamps = Stamps();
        Clock.Now += TimeSpan.FromDays(daysAhead);
        Assert.Equal(0, Stamps());
        Clock.Now -= TimeSpan.FromDays(daysAhead);
        Assert.Equal((stamps, stamps), (Stamps(), Stamps()));
        // Ten seconds into February by a right clock, the sash does end.
        Clock.Now = new(2027, 2, 1, 0, 0, 10, TimeSpan.Zero);
        Assert.Equal(0, Stamps());
    }

    /// <summary>As after a flat battery.</summary>
    [Fact]
    public void A_clock_that_was_far_behind_for_one_start_ends_no_sash()
    {
        var (letters, stamps) = (Letters(), Stamps());
        Clock.Now -= TimeSpan.FromDays(400);
        Stamps();
        Clock.Now += TimeSpan.FromDays(400);
        Assert.Equal(stamps, Stamps());
        Assert.Equal(letters, Letters());
        // Its own month ends as always.
        Clock.Now += TimeSpan.FromDays(31);
        // No month is longer than 31 days, so whatever the date of the test, this is a later
        // month.
        Assert.Equal(0, Stamps());
        Assert.NotEmpty(Letters().Except(letters));
    }

    // Counted from the first day, the row with -1 comes to day 0 unchecked and must pay on days 1
    // and 2. The row with -3 comes to day -2 unchecked and must pay on days -1 and 0.
    [Theory, InlineData(-1, true), InlineData(-3, false)]
    public void Each_day_pays_its_errands_once_after_the_clock_was_set_back(int days, bool isClosedMeanwhile)
    {
        using var game = new PlayedGame(rich: true);
        game.LogIn();
        Assert.True(Collect() > 0);
        game.Pass(TimeSpan.FromDays(days));
        if (isClosedMeanwhile) game.StartClient();
        game.LogIn();
        // The first day may be the one that has been paid.
        game.Pass(TimeSpan.FromDays(1));
        Collect();
        for (var day = 0; day < 2; day++)
        {
            game.Pass(TimeSpan.FromDays(1));
            Assert.True(Collect() > 0);
        }
        var stamps = PlayerProfile.Instance.getCurrency(Currency.eType.E_BATTLE_TOKEN);
        game.Restart();
        Assert.Equal(stamps, PlayerProfile.Instance.getCurrency(Currency.eType.E_BATTLE_TOKEN));

        int Collect()
        {
            game.Run(2);
            // One of them asks for a scratch card.
            PlayedGame.WinClinks();
            game.Settle();
            var ready = MissionsManager.Instance.getMissions(MissionStatus.eStatus.E_CAN_BE_GRANTED, "", false);
            foreach (var errand in ready) ManagerEventsHelper.collect(errand, static () => { });
            return ready.Count;
        }
    }

    private string[] Letters() => [.. Client.Do("inbox/getall").Items("inbox")!.Select(static letter => letter.Text("id"))];

    // This path takes and gives its body encrypted with the server's secret, and knows the player
    // by uid and token in the query, not by the session of a packet.
    private int Stamps()
    {
        var vault = new AESEncryptionVault(ServerProcess.Secret);
        var (uid, token) = Client.Identity;
        var answer = Client.Post("/api/season/getUserData", $"?uid={uid}&token={token}", vault.Encrypt("{}"));
        return JsonNode.Parse(vault.Decrypt(answer.Body)).Int("battleTokens");
    }
}
