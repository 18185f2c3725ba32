using System.Net;

namespace Stonewake.Game.Net;

/// <summary>The device's proxy. A server on this device is never behind it.</summary>
/// <param name="own">One of which only the platform knows.</param>
internal sealed class DeviceProxy(Func<Uri?>? own = null) : IWebProxy
{
    public ICredentials? Credentials { get => HttpClient.DefaultProxy.Credentials; set => HttpClient.DefaultProxy.Credentials = value; }
    public Uri? GetProxy(Uri destination) => own?.Invoke() ?? HttpClient.DefaultProxy.GetProxy(destination);
    public bool IsBypassed(Uri host) => host.IsLoopback || own?.Invoke() is null && HttpClient.DefaultProxy.IsBypassed(host);
}
