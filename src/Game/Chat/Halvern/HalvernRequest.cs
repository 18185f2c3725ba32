using System.Globalization;
using System.Net.Http.Headers;
using System.Text;

namespace Stonewake.Game.Chat.Halvern;

/// <summary>One question to the chat service. The service knows the asker by the token of his device.</summary>
public sealed class HalvernRequest(string url, HttpMethod method)
{
    internal const string Token = "norvmobi_access_token";

    private readonly OrderedDictionary<string, string> fields = [];

    /// <summary>With what is to be done as the first field.</summary>
    public static HalvernRequest Post(string url, string action) => new HalvernRequest(url, HttpMethod.Post).AddField("action", action);
    public static HalvernRequest Get(string url, string action) => new HalvernRequest(url, HttpMethod.Get).AddField("action", action);

    /// <param name="value">An empty one is left out.</param>
    public HalvernRequest AddField(string key, string value)
    {
        if (value.Length > 0) fields[key] = value;
        return this;
    }

    public HalvernRequest AddField(string key, int value) => AddField(key, value.ToString(CultureInfo.InvariantCulture));

    /// <summary>The answer comes once, also when there is none.</summary>
    public void Send(Action<HalvernReply> answered)
    {
        AddField(Token, UserProfileManager.Instance.accessToken);
        if (method == HttpMethod.Get) CoroutineManager.Instance.Send($"{url}?{Form()}", null, answered);
        else
            CoroutineManager.Instance.Send(url,
                new StringContent(new JsonObject(fields.Select(static field => KeyValuePair.Create(field.Key, (JsonNode?)field.Value))).ToJsonString(),
                    Encoding.UTF8, new MediaTypeHeaderValue("application/json")),
                answered);
    }

    /// <summary>The same as one line of text.</summary>
    public void SendAsText(Action<HalvernReply> answered)
    {
        fields.Insert(1, Token, UserProfileManager.Instance.accessToken);
        CoroutineManager.Instance.Send(url, new StringContent(Form(), Encoding.UTF8, new MediaTypeHeaderValue("text/string")), answered);
    }

    private string Form() => string.Join('&', fields.Select(static field => $"{Uri.EscapeDataString(field.Key)}={Uri.EscapeDataString(field.Value)}"));
}

/// <param name="Error">Empty if the service has done what it was asked for.</param>
/// <param name="ConnectedUsers">How many people are in the room that was asked for.</param>
public sealed record HalvernReply(int Status, string Error, string Body, int? ConnectedUsers = null)
{
    public JsonNode? Json { get; } = JsonReading.Parse(Body);
}

/// <summary>Waits for the chat service, whatever becomes of the screens.</summary>
public sealed class CoroutineManager : Component
{
    // Each room that is read keeps a connection.
    private readonly HttpClient client =
        new(new SocketsHttpHandler { AllowAutoRedirect = false, UseCookies = false, Proxy = new DeviceProxy() }) { Timeout = TimeSpan.FromSeconds(30) };

    public static CoroutineManager Instance => GameContext.SharedInstance.AddMainComponent<CoroutineManager>();

    /// <param name="content">None asks without a body.</param>
    internal void Send(string url, HttpContent? content, Action<HalvernReply> answered)
    {
        Run(Wait(Send(url, content)));

        IEnumerator<Wait?> Wait(Task<HalvernReply> reply)
        {
            yield return Engine.Time.Wait.Until(() => reply.IsCompleted);
            answered(reply.Result);
        }
    }

    protected override void OnDestroyed() => client.Dispose();

    private async Task<HalvernReply> Send(string url, HttpContent? content)
    {
        try
        {
            using var request = new HttpRequestMessage(content is null ? HttpMethod.Get : HttpMethod.Post, url) { Content = content };
            using var response = await client.SendAsync(request).ConfigureAwait(false);
            var users = response.Headers.TryGetValues("Connected-Users", out var values)
                && int.TryParse(values.First(), CultureInfo.InvariantCulture, out var count)
                ? count
                : (int?)null;
            var status = (int)response.StatusCode;
            return new(status, response.IsSuccessStatusCode ? "" : $"HTTP {status}", await response.Content.ReadAsStringAsync().ConfigureAwait(false), users);
        }
        catch (Exception error) when (error is HttpRequestException or IOException
            or OperationCanceledException or InvalidOperationException or UriFormatException)
        {
            return new(0, error.Message, "");
        }
    }
}
