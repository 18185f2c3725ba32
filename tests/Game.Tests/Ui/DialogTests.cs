using Stonewake.Engine.Ui;
using static Stonewake.Game.Ui.PopupDialogSystemMessage.eType;

namespace Stonewake.Game.Tests.Ui;

public sealed class DialogTests
{
    private readonly InterfaceWorld ui = new();

    private static string Text(SceneObject popup, string name) => popup.FindBelow(name)!.GetBelow<TextView>()!.Text;

    [Fact]
    public void Every_system_message_has_its_words_and_a_way_out_unless_the_game_takes_it_away()
    {
        foreach (var type in Enum.GetValues<PopupDialogSystemMessage.eType>())
        {
            var popup = PopupDialogSystemMessage.OpenDialogSystemMessage(type, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI)!;
            string[] words = [Text(popup, "Title"), Text(popup, "Body"), Text(popup, "ButtonOk"), Text(popup, "ButtonCancel")];
            Assert.DoesNotContain(words, word => word.StartsWith("TID_") || word.Contains('%'));
            // The platform says what it wants to be permitted, and the game what is wrong with its file.
            Assert.True(words[0].Length > 0 && words[1].Length > 0 != type is E_ANDROID_PERMISSION or E_ANDROID_PERMISSION_EXIT or E_GAME_CLOSED,
                type.ToString());
            var waits = type is E_CONTENT_RELOAD or E_ANDROID_PERMISSION or E_ANDROID_PERMISSION_EXIT;
            Assert.Equal(!waits, popup.FindBelow("ButtonOk")!.ActiveSelf);
            Assert.Equal(!waits, popup.FindBelow("ButtonClose")!.ActiveSelf);
        }
    }

    [Fact]
    public void A_new_message_takes_the_place_of_the_old_one_with_its_own_answers()
    {
        ManagerGameFlow.getThis().CurrentState = ManagerGameFlow.eGameState.E_ARENA;
        var popup = PopupDialogSystemMessage.OpenDialogSystemMessage(E_SESSION_EXPIRED, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI)!;
        ui.Run(0.5);
        Assert.Same(popup, PopupDialogSystemMessage.OpenDialogSystemMessage(E_PVP_DISABLED, UIManager.eUILayer.E_NORMAL_UI));
        ui.Tap(popup.FindBelow("ButtonOk")!);
        ui.Run(0.5);
        Assert.Equal(ManagerGameFlow.eGameState.E_CITY_BUILDING, ManagerGameFlow.getThis().CurrentState);
        Assert.False(popup.Exists());
    }

    private sealed class Service : ISocialPlatform
    {
        public bool IsLoggedIn { get; private set; } = true;
        public string GetUserID => "7";
        public string UserName => "";
        public void LogIn() { }
        public void LogOut() => IsLoggedIn = false;
    }

    [Theory]
    [InlineData("ButtonCancel", true)]
    [InlineData("ButtonClose", true)]
    [InlineData("ButtonOk", false)]
    public void Only_a_yes_signs_the_player_out(string button, bool staysSignedIn)
    {
        var service = new Service();
        SocialPlatformManager.SharedInstance.Add(ServerManager.SharedInstance.GetSocialPlatform(), service);
        var popup = PopupDialogSystemMessage.OpenDialogSystemMessage(E_GGP_LOGOUT, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI)!;
        ui.Run(0.5);
        ui.Tap(popup.FindBelow(button)!);
        ui.Run(0.5);
        Assert.Equal((staysSignedIn, false), (service.IsLoggedIn, popup.Exists()));
    }

    [Fact]
    public void The_platform_brings_its_own_question_and_answers()
    {
        var popup = PopupDialogSystemMessage.OpenDialogSystemMessage(E_ANDROID_PERMISSION, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI)!;
        var (dialog, answers) = (popup.Get<PopupDialogSystemMessage>()!, new List<string>());
        dialog.setButtonTextAndDelegate(PopupDialogSystemMessage.ePopupButton.E_BUTTON_POSITIVE, "Allow", () => answers.Add("yes"));
        dialog.setButtonTextAndDelegate(PopupDialogSystemMessage.ePopupButton.E_BUTTON_NEGATIVE, "Later", () => answers.Add("no"), forceOnClose: true);
        ui.Run(0.5);
        ui.Tap(popup.FindBelow("ButtonOk")!);
        ui.Tap(popup.FindBelow("ButtonClose")!);
        InterfaceWorld.Back();
        Assert.Equal(["yes", "no", "no"], answers);

        // The next message in the same popup asks something else.
        dialog.setTab(E_DISK_FULL);
        ui.Tap(popup.FindBelow("ButtonOk")!);
        Assert.Equal(3, answers.Count);
    }

    [Fact]
    public void A_ban_counts_down()
    {
        var popup = PopupDialogSystemMessage.OpenDialogSystemMessage(E_USER_BANNED, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI)!;
        popup.Get<PopupDialogSystemMessage>()!.setMillis(3_600_999);
        ui.Run(0.1);
        Assert.EndsWith("59 minutes 59 seconds", Text(popup, "Body"));
    }

    [Fact]
    public void An_answer_may_ask_the_next_question()
    {
        var answers = new List<string>();
        var first = ui.Popup<PopupDialogConfirm>("DialogConfirm", "TID_OOS_BODY,TID_OOS_TITLE");
        first.setCallbacks(() =>
        {
            answers.Add("first");
            ui.Popup<PopupDialogConfirm>("DialogConfirm", "TID_DISK_FULL_DESC,TID_DISK_FULL_TITLE").setCallbacks(null, () => answers.Add("second"));
        }, null);
        ui.Run(0.5);
        var yes = first.Owner.FindBelow("ButtonYes")!;
        ui.Tap(yes);
        ui.Run(0.5);
        var second = PopupManager.Instance.get("DialogConfirm")!;
        Assert.Equal("No space left", Text(second, "Title"));
        InterfaceWorld.Back();
        ui.Run(0.5);
        Assert.Equal(["first", "second"], answers);
        Assert.False(PopupManager.Instance.PopupsOpen);
    }

    [Fact]
    public void Two_questions_have_their_own_words_and_answers()
    {
        var answers = new List<string>();
        var flow = ManagerGameFlow.getThis();
        flow.openConfirmPopup(() => answers.Add("first"), null, "TID_OOS_BODY", "TID_OOS_TITLE");
        var first = PopupManager.Instance.get("DialogConfirm")!;
        flow.openConfirmPopup(() => answers.Add("second"), null, "TID_DISK_FULL_DESC", "TID_DISK_FULL_TITLE");
        var second = ObjectSearch.FindAll<PopupDialogConfirm>().Single(dialog => dialog.Owner != first).Owner;
        Assert.Equal("No space left", Text(second, "Title"));
        ui.Run(0.5);
        foreach (var question in new[] { second, first }) question.FindBelow("ButtonYes")!.Get<PushButton>()!.Click();
        Assert.Equal(["second", "first"], answers);
    }

    [Fact]
    public void A_notice_shows_any_text_and_tells_once_that_it_was_read()
    {
        var read = 0;
        var notice = ui.Popup<PopupDialogInformative>("DialogInformative", PopupDialogInformative.Parameters("Up; up", "100 %"));
        notice.CloseCallback = () => read++;
        Assert.Equal(("Up; up", "100 %"), (Text(notice.Owner, "Title"), Text(notice.Owner, "Body")));
        notice.forceClose();
        notice.forceClose();
        Assert.Equal(1, read);
    }

    [Fact]
    public void Questions_of_the_guild_stand_side_by_side_and_wait_only_so_long()
    {
        var (left, said) = (2L, new List<string>());
        var first = UIUtils.showGuildConfirmationPopup("TID_YES", "TID_NO", "", () => said.Add("closed"), new TSingleReward_HC(40))!;
        var second = UIUtils.showGuildConfirmationPopup("TID_YES", "TID_NO", "", () => said.Add("one"),
            () => said.Add("two"), () => said.Add("after"), "TID_OK", "TID_CANCEL")!;
        first.Get<PopupDialogGuildsConfirmation>()!.setTimer(() => left);
        ui.Run(0.5);
        Assert.Equal(("40", "2s", false, "Cancel"),
            (Text(first, "Amount"), Text(first, "TimeText"), first.FindBelow("ButtonYes")!.ActiveSelf, Text(second, "ButtonNo")));
        ui.Tap(second.FindBelow("ButtonNo")!);
        ui.Run(0.5);
        left = -1;
        ui.Run(0.5);
        Assert.Equal(["two", "after", "closed"], said);
        Assert.False(PopupManager.Instance.PopupsOpen);
    }
}
