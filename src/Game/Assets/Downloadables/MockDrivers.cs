/*
 * Puts a layer of chosen failures and made-up answers over the real disk and network drivers.
 * MockDriver holds the rules; MockDiskDriver and MockNetworkDriver ask it with the operation and
 * its parameter before they pass a call on to their base class. A matching rule throws and the
 * real work is not begun, otherwise the base does it as usual. Rules are looked up at every call,
 * so changing them takes effect on drivers already in use. The network driver can also replace
 * single answers, such as the status code, without any exception.
 */
using System.Net;

namespace Stonewake.Game.Assets.Downloadables;

/// <summary>Rules by which operations fail, to see how downloads get on with a broken disk or server.</summary>
/// <param name="decide">Decides alone, if there is one: by the operation and its parameter.</param>
public sealed class MockDriver(Func<MockDriver.EOp, string, MockDriver.EExceptionType>? decide = null)
{
    public enum EOp
    {
        None, Directory_Exists, Directory_CreateDirectory, Directory_DeleteDirectory, Directory_GetFiles, File_ReadAllText, File_ReadAllBytes,
        File_WriteAllText, File_Write, File_Exists, File_GetInfo, File_Open, File_Delete, CreateHttpWebRequest, GetResponse,
    }

    public enum EExceptionType { None, UnauthorizedAccess, IOException, UriFormatException }

    /// <summary>One rule.</summary>
    public sealed record ExceptionConf(EOp Op, string Parameter, EExceptionType ExceptionType);

    /// <summary>
    /// Keys are compared exactly, so this works only as the whole parameter: "a*" is no pattern and
    /// matches just the text "a*".
    /// </summary>
    private const string Any = "*";

    /// <summary>
    /// One rule for each pair of operation and parameter; setting a pair again replaces the earlier
    /// rule.
    /// </summary>
    private readonly Dictionary<(EOp, string), EExceptionType> m_expectionByOp = [];

    /// <summary>For every operation.</summary>
    public void SetExceptionTypeToThrow(EExceptionType type)
    {
        // Writes only the "*" entry of each operation. Rules for a single path stay and still win,
        // so passing None here does not switch those off.
        foreach (var op in Enum.GetValues<EOp>()) SetExceptionTypeToThrow(op, Any, type);
    }

    /// <param name="parameter">The path, for File_Open the name of the file, or "*" for everything that has no rule of its own.</param>
    public void SetExceptionTypeToThrow(EOp op, string parameter, EExceptionType type) => m_expectionByOp[(op, parameter)] = type;
    public void SetExceptionTypeToThrow(ExceptionConf rule) => SetExceptionTypeToThrow(rule.Op, rule.Parameter, rule.ExceptionType);

    public void ClearAllExceptionTypeToThrow() => m_expectionByOp.Clear();

    /// <summary>
    /// With a decide function the table is not read at all. Otherwise the exact parameter comes
    /// first, then "*", then None as the enum's zero value. A stored None counts as a rule: with
    /// ("*", IOException) and ("a.txt", None) for File_Delete, "a.txt" is deleted and other paths
    /// throw.
    /// </summary>
    public EExceptionType GetExceptionTypeToThrow(EOp op, string parameter) => decide is not null ? decide(op, parameter)
        : m_expectionByOp.TryGetValue((op, parameter), out var type) ? type : m_expectionByOp.GetValueOrDefault((op, Any));

    internal void ThrowException(EOp op, string parameter = Any)
    {
        // None falls to the last arm and gives null, so the caller goes on to the real operation.
        Exception? fault = GetExceptionTypeToThrow(op, parameter) switch
        {
            EExceptionType.UnauthorizedAccess => new UnauthorizedAccessException("Simulated."),
            EExceptionType.IOException => new IOException("Simulated."),
            EExceptionType.UriFormatException => new UriFormatException("Simulated."),
            _ => null,
        };
        if (fault is not null) throw fault;
    }

    /// <summary>
    /// The work comes as a function so that it runs only after the rule has let it through. A
    /// simulated failure therefore leaves disk and network untouched.
    /// </summary>
    internal T ThrowException<T>(EOp op, string parameter, Func<T> work)
    {
        ThrowException(op, parameter);
        return work();
    }
}

public sealed class MockDiskDriver(MockDriver rules) : DiskDriver
{
    public override bool Directory_Exists(string path) => rules.ThrowException(MockDriver.EOp.Directory_Exists, path, () => base.Directory_Exists(path));

    public override void Directory_CreateDirectory(string path)
    {
        rules.ThrowException(MockDriver.EOp.Directory_CreateDirectory, path);
        base.Directory_CreateDirectory(path);
    }

    public override void Directory_Delete(string path)
    {
        // The operation is called Directory_DeleteDirectory here, unlike the method, and a rule
        // has to use that name.
        rules.ThrowException(MockDriver.EOp.Directory_DeleteDirectory, path);
        base.Directory_Delete(path);
    }

    public override string[] Directory_GetFiles(string path) => rules.ThrowException(MockDriver.EOp.Directory_GetFiles, path, () => base.Directory_GetFiles(path));
    public override string File_ReadAllText(string path) => rules.ThrowException(MockDriver.EOp.File_ReadAllText, path, () => base.File_ReadAllText(path));
    public override byte[] File_ReadAllBytes(string path) => rules.ThrowException(MockDriver.EOp.File_ReadAllBytes, path, () => base.File_ReadAllBytes(path));

    public override void File_WriteAllText(string path, string content)
    {
        rules.ThrowException(MockDriver.EOp.File_WriteAllText, path);
        base.File_WriteAllText(path, content);
    }

    /// <summary>
    /// A stream carries no path to match, so only a "*" rule or the decide function can make
    /// writing fail. The exception leaves the call itself, before there is a ValueTask to await.
    /// </summary>
    public override ValueTask File_Write(Stream file, ReadOnlyMemory<byte> bytes) =>
        rules.ThrowException(MockDriver.EOp.File_Write, "*", () => base.File_Write(file, bytes));

    public override bool File_Exists(string path) => rules.ThrowException(MockDriver.EOp.File_Exists, path, () => base.File_Exists(path));
    public override FileInfo File_GetInfo(string path) => rules.ThrowException(MockDriver.EOp.File_GetInfo, path, () => base.File_GetInfo(path));
    /// <summary>
    /// Only the file name is looked up, so files of the same name in different folders share a
    /// rule, and a rule set with a full path does not match.
    /// </summary>
    public override Stream File_Open(string path, FileMode mode) =>
        rules.ThrowException(MockDriver.EOp.File_Open, Path.GetFileName(path), () => base.File_Open(path, mode));

    public override void File_Delete(string path)
    {
        rules.ThrowException(MockDriver.EOp.File_Delete, path);
        base.File_Delete(path);
    }
}

public sealed class MockNetworkDriver(MockDriver rules) : NetworkDriver
{
    /// <summary>What the server answers, how much it says that it sends, and how the device is connected; null for the truth.</summary>
    public HttpStatusCode? MockResponseStatusCode { get; set; }
    public long? MockResponseContentLength { get; set; }
    public NetworkReachability? MockNetworkReachability { get; set; }

    /// <summary>
    /// Unlike the nullable settings above, this has no "unset" state: the base's value is replaced
    /// even if nobody sets it, and then it is 0.
    /// </summary>
    public int MockThrottleSleepTime { get; set; }

    public override int GetThrottleSleepTime => MockThrottleSleepTime;
    public override NetworkReachability CurrentNetworkReachability => MockNetworkReachability ?? base.CurrentNetworkReachability;

    public override HttpRequestMessage CreateHttpWebRequest(string url) =>
        rules.ThrowException(MockDriver.EOp.CreateHttpWebRequest, url, () => base.CreateHttpWebRequest(url));

    /// <summary>
    /// The request's address is not passed on to the rules, so a failure here concerns all requests
    /// alike. To fail a single address, set the rule on CreateHttpWebRequest, which is asked with
    /// the url.
    /// </summary>
    public override Task<HttpResponseMessage> GetResponse(HttpRequestMessage request, CancellationToken ended) =>
        rules.ThrowException(MockDriver.EOp.GetResponse, "*", () => base.GetResponse(request, ended));

    /// <summary>
    /// Only the number reported here changes; the response and its body stay as they came. A length
    /// that differs from the real one thus reaches the caller as a mismatch.
    /// </summary>
    public override long? GetResponseContentLength(HttpResponseMessage response) => MockResponseContentLength ?? base.GetResponseContentLength(response);
    public override int GetResponseStatusCodeAsInt(HttpResponseMessage response) =>
        MockResponseStatusCode is { } status ? (int)status : base.GetResponseStatusCodeAsInt(response);
}
