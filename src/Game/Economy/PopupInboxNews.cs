using Stonewake.Engine.Ui;

namespace Stonewake.Game.Economy;

/// <summary>Leads from the letters to the game's own pages. A page without an address has no button.</summary>
public sealed class PopupInboxNews : Component
{
    private static readonly (string Button, string Address)[] Pages =
    [
        ("ButtonFB", GlobalConstants.INBOX_FACEBOOK), ("ButtonTwitter", GlobalConstants.INBOX_TWITTER), ("ButtonYoutube", GlobalConstants.INBOX_YOUTUBE),
        ("ButtonForum", GlobalConstants.INBOX_FORUM), ("ButtonFAQ", GlobalConstants.INBOX_FAQ),
    ];

    [Tap("ButtonSupport")] private void __openSupport() => ManagerGameFlow.getThis().openSupport();

    public void configure()
    {
        foreach (var (name, address) in Pages)
        {
            var button = Owner.FindBelow(name)!;
            button.SetActive(address.Length > 0);
            UIUtils.setButtonCallback(button, () => HyperLinksManager.Instance.OpenUrl(address));
        }
    }

    protected override void OnCreated() => configure();
}
