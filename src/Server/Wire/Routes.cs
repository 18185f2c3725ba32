namespace Stonewake.Server.Wire;

/// <summary>Who answers a path.</summary>
internal sealed class Routes(Action<string> log)
{
    private static readonly Answer Nothing = new(204, "");

    /// <summary>Questions and reports that mean the same to every player of a local server.</summary>
    private static readonly Dictionary<string, Answer> Same = new()
    {
        ["/api/aquality/settings"] = Nothing,
        ["/api/customizer/applies"] = Nothing,
        ["/api/device/register"] = Answer.Empty,
        ["/api/gdpr/childAgeByLocation"] = new(200, """{"consentRequired":true,"inCountry":"--"}"""),
        ["/api/iap/processPending"] = Answer.Empty,
        ["/api/loading/step"] = Answer.Empty,
        ["/api/memprint/send"] = Answer.Empty,
        ["/api/merge/c"] = Nothing,
        ["/api/merge/orphaned"] = Answer.Empty,
        ["/api/quality/upload"] = Answer.Empty,
    };

    private readonly Dictionary<string, Func<Request, Answer>> handlers = [];

    public void Add(string path, Func<Request, Answer> handler) => handlers.Add(path, handler);

    public Answer Handle(Request request)
    {
        if (handlers.TryGetValue(request.Path, out var handler)) return handler(request);
        if (Same.TryGetValue(request.Path, out var answer)) return answer;
        log($"Nobody answers {request.Path}.");
        return Answer.Empty;
    }
}
