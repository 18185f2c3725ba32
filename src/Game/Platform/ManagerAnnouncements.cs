using System.Globalization;

namespace Stonewake.Game.Platform;

/// <summary>What hangs on the notice board of the town.</summary>
public sealed class ManagerAnnouncements
{
    public enum eAnnouncementsStatus { E_NOT_ASKED, E_WAITING, E_READY }

    /// <param name="Texts">By language codes.</param>
    public sealed record TAnnouncement(DateTime Start, DateTime End, IReadOnlyDictionary<string, string> Texts)
    {
        /// <summary>In the player's language; empty if it wasn't written for him.</summary>
        public string Text => Texts.GetValueOrDefault(TranslationsManager.Instance.ISO.ToString()) ?? "";
        public bool IsVisible => Start < TimeUtils.NowServer && TimeUtils.NowServer < End;

        public string TimeAsString
        {
            get
            {
                var clock = Start.ToLocalTime().ToString("H:mm", CultureInfo.InvariantCulture);
                var days = (int)(TimeUtils.NowServer - Start).TotalDays;
                return days > 0
                    ? TranslationsManager.Instance.get("TID_CHAT_MESSAGE_TIME_COMPLEX", clock, days.ToString(CultureInfo.InvariantCulture))
                    : TranslationsManager.Instance.get("TID_CHAT_MESSAGE_TIME_SIMPLE", clock);
            }
        }
    }

    private eAnnouncementsStatus mStatus;

    public static ManagerAnnouncements Instance => SingletonManager.Get<ManagerAnnouncements>();

    public bool AnnouncementsReady => mStatus == eAnnouncementsStatus.E_READY;

    /// <summary>As the server gives them. The last list stays until there is another one.</summary>
    public List<TAnnouncement> Announcements { get; private set; } = [];

    public void getAnnouncements(Action? whenReady = null)
    {
        mStatus = eAnnouncementsStatus.E_WAITING;
        ServerManager.SharedInstance.Ask("/api/announcements/list", null, [200, 500], (status, reply) =>
        {
            if (status != 200 || reply is not JsonArray notices) return;
            Announcements = [.. notices.Where(static notice => notice.Has("start") && notice.Has("end") && notice.At("message").Members("texts") is not null)
                .Select(Read)];
            mStatus = eAnnouncementsStatus.E_READY;
            whenReady?.Invoke();
        });
    }

    private static TAnnouncement Read(JsonNode? notice) => new(DateTime.UnixEpoch.AddMilliseconds(notice.Number("start")),
        DateTime.UnixEpoch.AddMilliseconds(notice.Number("end")),
        notice.At("message").Members("texts")!.ToDictionary(static text => text.Key, static text => text.Value.AsText()));
}
