/*
 * Checks which kinds of sign-in SIWAFacade tries, in which order, and what its listeners hear of
 * it. A scripted service answers inside the call itself, so the chain from silent to quick to
 * first sign-in is finished when SignIn returns, and no frames have to run. A log turns the
 * callbacks into short texts that are joined and compared. The cached user ID comes from the
 * preferences of the TestGame.
 */
using static Stonewake.Game.Net.SIWAFacade;

namespace Stonewake.Game.Tests.Net;

public sealed class SignInTests
{
    private readonly TestGame game = new();

    /// <summary>Answers each kind of sign-in as it was told.</summary>
    private sealed class Service(CredentialState known, bool quick, bool first) : ISIWAManager
    {
        public Action? CredentialRevoked { get; set; }
        /// <summary>
        /// Gives the scripted state whatever user is asked for, and never reports an error.
        /// </summary>
        public void GetCredentialState(string userId, Action<CredentialState> success, Action<SignInError> error) => success(known);
        public void QuickSignIn(Action<SignInCredential> success, Action<SignInError> error) => Answer(quick, success, error);
        public void FirstSignIn(SignInOptions options, Action<SignInCredential> success, Action<SignInError> error) => Answer(first, success, error);

        private static void Answer(bool good, Action<SignInCredential> success, Action<SignInError> error)
        {
            if (good) success(new("me"));
            else error(new(ErrorType.AppleError, 7, "no"));
        }
    }

    private sealed class Log : Listener
    {
        public readonly List<string> Events = [];
        /// <summary>
        /// The question mark stands for a try that has begun; its outcome has none.
        /// </summary>
        public override void OnSigningIn(SignInType type) => Events.Add($"{type}?");
        public override void OnSignedInSuccess(SignInType type, SignInCredential credential) => Events.Add($"{type} {credential.UserId}");
        public override void OnSignedInError(SignInType type, SignInError error) => Events.Add($"{type} {error}");
        public override void OnSignedOut() => Events.Add("out");
    }

    /// <summary>
    /// Without a cached ID the silent way is skipped, and asking for it alone fails at once. With
    /// one, a revoked state leads on to quick and then to first sign-in. A failure in between is
    /// not told; only that of the last way is.
    /// </summary>
    [Theory]
    [InlineData("", true, true, true, true, "Silent ErrorType: CredentialRevoked Code: 0 Message: ")]
    [InlineData("", false, true, true, true, "Quick?|Quick me")]
    [InlineData("", false, true, false, false, "Quick?|First?|First ErrorType: AppleError Code: 7 Message: no")]
    [InlineData("me", true, true, true, true, "Silent?|Silent me")]
    [InlineData("me", false, false, false, true, "Silent?|Quick?|First?|First me")]
    public void A_sign_in_shows_as_little_as_it_can(string cached, bool onlySilent, bool known, bool quick, bool first, string events)
    {
        game.World.Preferences.SetText("siwaUserId", cached);
        var (facade, log) = (new SIWAFacade(new Service(known ? CredentialState.Authorized : CredentialState.Revoked, quick, first)), new Log());
        facade.AddListener(log);
        facade.SignIn(onlySilent);
        Assert.Equal(events, string.Join('|', log.Events));
    }

    [Fact]
    public void A_withdrawn_consent_signs_out_and_a_device_without_the_service_says_so()
    {
        var (service, log) = (new Service(CredentialState.Authorized, true, true), new Log());
        var facade = new SIWAFacade(service);
        // Done before the log is added, so that the log begins with the withdrawal.
        facade.SignIn(false);
        facade.AddListener(log);
        // The facade has to have put its handler here, or this call would throw.
        service.CredentialRevoked!();
        Assert.False(facade.CanSignInSilently);

        var none = new SIWAFacade();
        none.AddListener(log);
        // Without a service the facade reports one error under Silent and tries nothing, although
        // other ways were allowed.
        none.SignIn(false);
        Assert.Equal("out|Silent ErrorType: UnsupportedPlatform Code: 0 Message: ", string.Join('|', log.Events));
    }
}
