using System.Net;

namespace Stonewake.Game.Assets.Downloadables;

/// <summary>Rules by which operations fail, to see how downloads get on with a broken disk or server.</summary>
public sealed class MockDriver
{
    public enum EOp { Directory_CreateDirectory, Directory_GetFiles, File_Write, File_Open, File_Delete, GetResponse }

    public enum EExceptionType { None, UnauthorizedAccess, IOException, UriFormatException }

    private const string Any = "*";

    private readonly Dictionary<(EOp, string), EExceptionType> m_expectionByOp = [];

    /// <summary>For every operation.</summary>
    public void SetExceptionTypeToThrow(EExceptionType type)
    {
        foreach (var op in Enum.GetValues<EOp>()) SetExceptionTypeToThrow(op, Any, type);
    }

    /// <param name="parameter">The name of the file, or "*" for every one that has no rule of its own.</param>
    public void SetExceptionTypeToThrow(EOp op, string parameter, EExceptionType type) => m_expectionByOp[(op, parameter)] = type;

    public void ClearAllExceptionTypeToThrow() => m_expectionByOp.Clear();

    internal void Try(EOp op, string path = Any)
    {
        if (!m_expectionByOp.TryGetValue((op, Path.GetFileName(path)), out var type)) type = m_expectionByOp.GetValueOrDefault((op, Any));
        Exception? fault = type switch
        {
            EExceptionType.UnauthorizedAccess => new UnauthorizedAccessException("Simulated."),
            EExceptionType.IOException => new IOException("Simulated."),
            EExceptionType.UriFormatException => new UriFormatException("Simulated."),
            _ => null,
        };
        if (fault is not null) throw fault;
    }
}

public sealed class MockDiskDriver(MockDriver rules) : DiskDriver
{
    public override void Directory_CreateDirectory(string path)
    {
        rules.Try(MockDriver.EOp.Directory_CreateDirectory, path);
        base.Directory_CreateDirectory(path);
    }

    public override string[] Directory_GetFiles(string path)
    {
        rules.Try(MockDriver.EOp.Directory_GetFiles, path);
        return base.Directory_GetFiles(path);
    }

    public override Stream File_Open(string path, FileMode mode)
    {
        rules.Try(MockDriver.EOp.File_Open, path);
        return base.File_Open(path, mode);
    }

    public override ValueTask File_Write(Stream file, ReadOnlyMemory<byte> bytes)
    {
        rules.Try(MockDriver.EOp.File_Write);
        return base.File_Write(file, bytes);
    }

    public override void File_Delete(string path)
    {
        rules.Try(MockDriver.EOp.File_Delete, path);
        base.File_Delete(path);
    }
}

public sealed class MockNetworkDriver(MockDriver rules) : NetworkDriver
{
    /// <summary>What the server answers and how the device is connected; null for the truth.</summary>
    public HttpStatusCode? MockResponseStatusCode { get; set; }
    public NetworkReachability? MockNetworkReachability { get; set; }

    public int MockThrottleSleepTime { get; set; }

    public override int GetThrottleSleepTime => MockThrottleSleepTime;
    public override NetworkReachability CurrentNetworkReachability => MockNetworkReachability ?? base.CurrentNetworkReachability;

    public override async Task<HttpResponseMessage> GetResponse(HttpRequestMessage request, CancellationToken ended)
    {
        rules.Try(MockDriver.EOp.GetResponse);
        var response = await base.GetResponse(request, ended).ConfigureAwait(false);
        response.StatusCode = MockResponseStatusCode ?? response.StatusCode;
        return response;
    }
}
