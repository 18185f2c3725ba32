using System.Net;

namespace Stonewake.Game.Net;

/// <summary>The device's proxy. A server on this device is never behind it.</summary>
internal sealed class DeviceProxy : IWebProxy
{
    public ICredentials? Credentials { get => HttpClient.DefaultProxy.Credentials; set => HttpClient.DefaultProxy.Credentials = value; }
    public Uri? GetProxy(Uri destination) => HttpClient.DefaultProxy.GetProxy(destination);
    public bool IsBypassed(Uri host) => host.IsLoopback || HttpClient.DefaultProxy.IsBypassed(host);
}
