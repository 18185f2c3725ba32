using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Tests.Platform;

public sealed class LegalTests
{
    private readonly TestGame game = new();

    private void Press(string popup, string name)
    {
        PopupManager.Instance.get(popup)!.FindBelow(name)!.Get<IPointerClick>()!.OnPointerClick(null!);
        game.Host.RunSeconds(0.5);
    }

    /// <summary>Nobody is recorded who has not said yes; -1 stands for one who was not asked.</summary>
    [Theory]
    [InlineData("ButtonOk", 1, 0)]
    [InlineData("ButtonCancel", -1, -1)]
    public void The_player_chooses_before_he_accepts_the_terms(string answer, int tracking, int marketing)
    {
        game.World.Preferences.SetInt("GDPR.CountryConsentRequired", 1);
        var flow = ManagerGameFlow.getThis();
        flow.CurrentState = E_SPLASH;
        flow.changeState(E_LEGAL_TERMS);
        game.Host.RunSeconds(0.5);
        Press("DialogConfirmLegal", "ButtonMoreInfo");
        Press("DialogConfirmLegalCheck", "ButtonCheck01");
        Press("DialogConfirmLegalCheck", answer);
        var consents = GDPRManager.SharedInstance;
        Assert.Equal((E_LEGAL_TERMS, tracking, marketing),
            (flow.CurrentState, consents.GetCachedUserTrackingConsentGiven(), consents.GetCachedUserMarketingConsentGiven()));
        Assert.False(PersistenceManager.Instance.AcceptedLegal);
        // Whoever has chosen is told that it is kept.
        Assert.Equal(tracking > 0, PopupManager.Instance.exists("DialogConfirmLegalCheckChange"));
        if (tracking > 0) Press("DialogConfirmLegalCheckChange", "ButtonContinue");
        Press("DialogConfirmLegal", "ButtonOk");
        Assert.Equal((E_SPLASH, true, false), (flow.CurrentState, PersistenceManager.Instance.AcceptedLegal, PopupManager.Instance.PopupsOpen));
    }
}
