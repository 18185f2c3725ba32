namespace Stonewake.Server.Wire;

/// <summary>Who answers a path. A path that nobody answers yet gets what the client takes for "nothing there".</summary>
internal sealed class Routes
{
    private static readonly Dictionary<string, Answer> Defaults = new()
    {
        ["/api/aquality/settings"] = new(204, ""),
        ["/api/customizer/applies"] = new(204, ""),
        ["/api/sessionTracking/collect"] = new(200, ""),
        ["/api/gdpr/childAgeByLocation"] = new(200, """{"consentRequired":false,"inCountry":"--"}"""),
        ["/api/guild/detail"] = new(204, ""),
        ["/api/guild/requests/outgoing"] = new(200, """{"reqStatuses":[]}"""),
        ["/api/guild/requests/incoming"] = new(200, """{"users":[]}"""),
        ["/api/guild/suggest"] = new(200, """{"guilds":[],"timeLeft":0}"""),
        ["/api/guild/search"] = new(200, """{"guilds":[],"timeLeft":0}"""),
        ["/api/questm/deltas"] = new(200, """{"timestamp":0}"""),
        ["/api/announcements/list"] = new(200, "[]"),
        ["/api/geventm/detail"] = new(200, "[]"),
        ["/api/season/getUserData"] = Answer.Failed,
        ["/api/expeditions/status"] = Answer.Failed,
        ["/api/merge/c"] = new(204, ""),
    };

    private readonly Dictionary<string, Func<Request, Answer>> handlers = [];

    public void Add(string path, Func<Request, Answer> handler) => handlers.Add(path, handler);

    public Answer Handle(Request request) => handlers.TryGetValue(request.Path, out var handler) ? handler(request) : Defaults.GetValueOrDefault(request.Path, Answer.Empty);
}
