using System.Net.NetworkInformation;

namespace Stonewake.Game.Net;

/// <summary>Asks an address once a second whether it is there, until it answers or has been asked often enough.</summary>
internal sealed class PingTester(string address, Action<bool> done)
{
    private const int c_iMaxPingRetries = 5;
    private const double c_iTimeBetweenPings = 1;

    private Task<bool>? running;
    private double nextAt;
    private int m_iTries;

    /// <summary>True when the callback has been told.</summary>
    public bool Update(GameClock clock)
    {
        var answered = running is { IsCompleted: true, Result: true };
        if (!answered && running is not null && clock.RealTime < nextAt) return false;
        if (answered || running is not null && ++m_iTries == c_iMaxPingRetries)
        {
            done(answered);
            return true;
        }
        (running, nextAt) = (Send(), clock.RealTime + c_iTimeBetweenPings);
        return false;
    }

    private async Task<bool> Send()
    {
        try
        {
            using var ping = new Ping();
            return (await ping.SendPingAsync(address).ConfigureAwait(false)).Status == IPStatus.Success;
        }
        catch (Exception error) when (error is PingException or InvalidOperationException or ArgumentException or PlatformNotSupportedException)
        {
            return false;
        }
    }
}
