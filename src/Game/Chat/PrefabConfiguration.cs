using Stonewake.Engine.Ui;

namespace Stonewake.Game.Chat;

/// <summary>The way into the chat on a screen, with the beginning of what was said last. It waits until the first lessons are over.
/// Where there is little room, the words stand in a bubble that soon goes.</summary>
public sealed class PrefabConfiguration(SceneObject panel)
{
    private const double SecondsOfBubble = 4;

    private readonly TextView? text = panel.Exists() && panel.FindBelow("LastMessage").Exists(out var label) ? label.Get<TextView>() : null;
    private readonly SceneObject? bubble = panel.Exists() ? panel.FindBelow("Panel") : null;
    private Entry? shown;
    private double bubbleEnd;

    public bool IsValid => panel.Exists();

    public void update()
    {
        var chat = ManagerChat.getThis();
        var isThere = TutorialManager.Instance.IsMainTutorialComplete() && chat.IsLogged
            && (chat.IsInRoom(ChatRoom.RoomType.GENERAL) || chat.IsInRoom(ChatRoom.RoomType.GUILD) || chat.IsInRoom(ChatRoom.RoomType.NUMERIC));
        if (panel.ActiveSelf != isThere) panel.SetActive(isThere);
        if (!isThere || !text.Exists()) return;
        var newest =
            new[] { ChatRoom.RoomType.GENERAL, ChatRoom.RoomType.GUILD }.Select(
                type => chat.GetRoom(type).Messages.LastOrDefault(static entry => !entry.IsBanned))
                .MaxBy(static entry => entry?.TimeStamp);
        if (bubble.Exists() && bubble.ActiveSelf && World.Current.Clock.RealTime > bubbleEnd) bubble.SetActive(false);
        if (newest == shown) return;
        // What was said before the player came here is no news.
        if (bubble.Exists() && shown is not null)
        {
            bubble.SetActive(true);
            bubbleEnd = World.Current.Clock.RealTime + SecondsOfBubble;
        }
        shown = newest;
        text.ReadsTags = false;
        text.Text = newest is null ? "" : Beginning(text, $"{TranslationsManager.Instance.get(newest.User)}: {newest.Text}");
    }

    /// <summary>As much of it as fits into the place without smaller letters.</summary>
    private static string Beginning(TextView place, string said)
    {
        var room = ((RectNode)place.Node).Rect.Width - 2 * place.Pad.X;
        if (room <= 0 || place.WidthOf(said) <= room) return said;
        var (fits, length) = (0, said.Length);
        while (length - fits > 1)
        {
            var middle = (fits + length) / 2;
            if (place.WidthOf(said[..middle] + "…") <= room) fits = middle;
            else length = middle;
        }
        if (fits > 0 && char.IsHighSurrogate(said[fits - 1])) fits--;
        return said[..fits].TrimEnd() + "…";
    }
}
