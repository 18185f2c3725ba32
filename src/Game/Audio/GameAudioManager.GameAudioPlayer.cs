namespace Stonewake.Game.Audio;

public sealed partial class GameAudioManager
{
    private readonly List<GameAudioPlayer> m_kGameAudioPlayers = [];

    public void RegistryListener(GameAudioPlayer kPlayer)
    {
        if (!m_kGameAudioPlayers.Contains(kPlayer)) m_kGameAudioPlayers.Add(kPlayer);
    }

    public void UnRegistryListener(GameAudioPlayer kPlayer)
    {
        if (m_kGameAudioPlayers.Contains(kPlayer)) kPlayer.NeedToBeReleased();
    }

    /// <summary>For a player that goes away and has ended its sounds itself: nobody may be there to update the others.</summary>
    public void Forget(GameAudioPlayer kPlayer) => m_kGameAudioPlayers.Remove(kPlayer);

    private void UpdatePlayers()
    {
        for (var i = m_kGameAudioPlayers.Count - 1; i >= 0; i--)
        {
            var player = m_kGameAudioPlayers[i];
            if (player == null || player.m_bCanBeReleased) m_kGameAudioPlayers.RemoveAt(i);
            else player.UpdateChannels();
        }
    }

    /// <summary>Plays sounds that must fall silent when it goes away.</summary>
    public abstract class GameAudioPlayer : Component
    {
        /// <summary>So long a sound that begins late is not taken for a finished one.</summary>
        private const int c_defaultLeftUpdates = 5;

        private readonly List<(int Channel, int LeftUpdates)> channels = [];
        private bool m_bNeedToBeReleased;

        internal bool m_bCanBeReleased { get; private set; }

        /// <summary>In the order in which they were registered.</summary>
        public IEnumerable<int> m_kRegisteredSoundChannels => channels.Select(static entry => entry.Channel);

        public void RegistrySoundChannel(int iChannelSound)
        {
            if (!channels.Exists(entry => entry.Channel == iChannelSound)) channels.Add((iChannelSound, c_defaultLeftUpdates));
        }

        public void UnRegistrySoundChannel(int iChannelSound) => channels.RemoveAll(entry => entry.Channel == iChannelSound);

        public void NeedToBeReleased() => m_bNeedToBeReleased = true;

        protected override void OnFrame() => UpdateChannels();

        internal void UpdateChannels()
        {
            for (var i = channels.Count - 1; i >= 0; i--)
            {
                var (channel, left) = channels[i];
                if (left > 0) channels[i] = (channel, left - 1);
                else if (!SharedInstance.IsPlaying(channel)) channels.RemoveAt(i);
                else if (m_bNeedToBeReleased) SharedInstance.StopSound(channel);
            }
            m_bCanBeReleased |= m_bNeedToBeReleased;
        }
    }
}
