using System.Net.Sockets;

namespace Stonewake.Game.Assets.Downloadables;

/// <summary>Why something could not be downloaded.</summary>
public sealed record Error(Error.EType Type, string Message = "")
{
    public enum EType
    {
        None = 0,
        Disk_UnauthorizedAccess = 100,
        Disk_IOException = 101,
        Disk_Other = 102,
        Network_Uri_Malformed = 200,
        Network_Server_Size_Mismatch = 201,
        Network_No_Reachability = 202,
        Network_Unauthorized_Reachability = 203,
        Network_Web_Exception_Connect_Failure = 204,
        Network_Web_Exception_Timeout = 205,
        Network_Web_Exception_Protocol_Error = 206,
        Network_Web_Exception_Proxy_Failure = 207,
        Network_Web_Exception_No_Access_To_Content = 208,
        Network_Web_Exception_Other = 209,
        Internal_CRC_Mismatch = 300,
        Internal_Too_Many_CRC_Mismatches = 301,
        Internal_NotAvailable = 302,
        Internal_Automatic_Download_Disabled = 303,
        Internal_Download_Disabled = 304,
        Internal_Download_Aborted = 305,
        Other = 400,
    }

    public Error(Exception error) : this(TypeOf(error), error.Message) { }

    /// <summary>None for a name that no kind has exactly.</summary>
    public static EType StringToType(string name) => Array.Find(Enum.GetValues<EType>(), type => type.ToString() == name);

    private static EType TypeOf(Exception error) => error switch
    {
        HttpRequestException { StatusCode: not null } => EType.Network_Web_Exception_No_Access_To_Content,
        HttpRequestException { HttpRequestError: HttpRequestError.ProxyTunnelError } => EType.Network_Web_Exception_Proxy_Failure,
        HttpRequestException { HttpRequestError: HttpRequestError.InvalidResponse or HttpRequestError.HttpProtocolError } =>
            EType.Network_Web_Exception_Protocol_Error,
        HttpRequestException { HttpRequestError: HttpRequestError.NameResolutionError } => EType.Network_Web_Exception_Other,
        HttpRequestException { InnerException: SocketException } => EType.Network_Web_Exception_Connect_Failure,
        HttpRequestException or HttpIOException => EType.Network_Web_Exception_Other,
        OperationCanceledException => EType.Network_Web_Exception_Timeout,
        UriFormatException => EType.Network_Uri_Malformed,
        UnauthorizedAccessException => EType.Disk_UnauthorizedAccess,
        IOException => EType.Disk_IOException,
        _ => EType.Other,
    };
}
