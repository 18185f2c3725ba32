using System.Globalization;
using System.IO.Compression;
using System.Net;
using System.Text;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Stonewake.Rules.Platform;
using Stonewake.Rules.Wire;
using Stonewake.Server.Actions;
using Stonewake.Server.Players;
using Stonewake.Server.Storage;
using Stonewake.Server.Wire;

namespace Stonewake.Server;

/// <summary>The game server for one player on his own machine. It listens on the loopback interface only, takes requests one after
/// the other and answers none before its changes are on the disk.</summary>
public sealed class LocalServer : IKeptGame, IAsyncDisposable
{
    private const int LongestBody = 16 * 1024 * 1024;

    /// <summary>Seconds after which somebody who waits is looked after again.</summary>
    private const double Step = 0.25;

    private readonly ServerSettings settings;
    private readonly WebApplication host;
    private readonly Database database;
    private readonly Reserve reserve;
    private readonly SafetyCopies copies;
    private readonly Routes routes;
    private readonly AESEncryptionVault vault;
    private readonly Lock turn = new();

    private LocalServer(ServerSettings settings)
    {
        this.settings = settings;
        routes = new Routes(settings.Log);
        vault = new AESEncryptionVault(settings.Secret);
        reserve = new Reserve(settings.DataFile + ".reserve");
        (database, Recovery) = Open();
        if (settings.HasCheats) settings.Skipped = TimeSpan.FromSeconds(Cheats.SkippedBefore(database));
        reserve.Take();
        copies = new SafetyCopies(settings.DataFile, reserve, () => settings.UtcNow, settings.Log);
        database.Committed += copies.Changed;
        var content = new ServerContent(settings.AssetFolder, settings.Log);
        var accounts = new Accounts(database, content, settings, () => $"http://127.0.0.1:{Port}{ChatEndpoint.Path}");
        accounts.AddTo(routes);
        new ChatEndpoint(database, accounts, settings).AddTo(routes);
        new PlayerRequests(database, accounts, settings).AddTo(routes);
        var help = new HelpEndpoint(content, settings);
        help.AddTo(routes);
        new RecordEndpoint(database, copies, accounts, settings, help).AddTo(routes);
        // The content that was shipped is the newest.
        routes.Add("/assetsLUT", _ => new(200, File.ReadAllText(Path.Combine(settings.AssetFolder, "AssetsLUT", "assetsLUT.json"))));
        new GameEndpoint(database, accounts, settings).AddTo(routes);

        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        // One player needs no threads that hand requests to each other.
        builder.WebHost.UseKestrelCore().UseSockets(static sockets => sockets.UnsafePreferInlineScheduling = true).ConfigureKestrel(kestrel =>
        {
            kestrel.Listen(IPAddress.Loopback, settings.Port, static listen => listen.Protocols = HttpProtocols.Http1);
            kestrel.Limits.MaxRequestBodySize = LongestBody;
            kestrel.AddServerHeader = false;
        });
        builder.Services.AddSingleton<IHostLifetime, EndedByProgram>();
        host = builder.Build();
        host.Run(Serve);
    }

    /// <summary>The usual one would keep the system's wish to end from the program, which then goes on.</summary>
    private sealed class EndedByProgram : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken stop) => Task.CompletedTask;
        public Task StopAsync(CancellationToken stop) => Task.CompletedTask;
    }

    public int Port { get; private set; }

    public Recovery? Recovery { get; }

    public bool IsDiskFull => !reserve.IsThere;

    public static async Task<LocalServer> Start(ServerSettings settings)
    {
        var server = new LocalServer(settings);
        try
        {
            await server.host.StartAsync().ConfigureAwait(false);
        }
        catch
        {
            server.database.Dispose();
            throw;
        }
        var address = server.host.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First();
        server.Port = new Uri(address).Port;
        settings.Address = $"http://127.0.0.1:{server.Port}";
        settings.Log($"The game server listens on port {server.Port}.");
        return server;
    }

    public async ValueTask DisposeAsync()
    {
        await host.StopAsync().ConfigureAwait(false);
        await host.DisposeAsync().ConfigureAwait(false);
        lock (turn)
        {
            copies.Dispose();
            DatabaseFile.Close(database, settings.Log);
        }
    }

    private (Database, Recovery?) Open()
    {
        try
        {
            return DatabaseFile.Open(settings.DataFile, settings.UtcNow, settings.Log);
        }
        catch (ClosedGameException error) when (error.Why == WhyClosed.DiskIsFull && reserve.GiveUp())
        {
            return DatabaseFile.Open(settings.DataFile, settings.UtcNow, settings.Log);
        }
    }

    private async Task Serve(HttpContext context)
    {
        if (IsFromWebPage(context.Request))
        {
            context.Response.StatusCode = StatusCodes.Status403Forbidden;
            return;
        }
        // Without a domain the client's addresses have a double slash.
        var path = "/" + string.Join('/', context.Request.Path.Value!.Split('/', StringSplitOptions.RemoveEmptyEntries));
        if (path.StartsWith(Pictures.Path, StringComparison.Ordinal))
        {
            await Pictures.Send(context, settings.AssetFolder, path).ConfigureAwait(false);
            return;
        }
        var body = await Read(context, Disguise.IsZipped(path)).ConfigureAwait(false);
        var encrypted = Disguise.IsEncrypted(path);
        var query = context.Request.Query.ToDictionary(entry => entry.Key, entry => entry.Value.ToString());
        var text = encrypted ? vault.Decrypt(body) : body;
        // Whoever can't encrypt lacks the secret, and has nothing to say here.
        var request = new Request(path, query, encrypted && text == body ? "" : text);
        var answer = Answer(request);
        if (answer.Patience > 0) answer = await Wait(request, answer, context.RequestAborted).ConfigureAwait(false);
        context.Response.StatusCode = answer.Status;
        if (answer.ConnectedUsers is { } users) context.Response.Headers["Connected-Users"] = users.ToString(CultureInfo.InvariantCulture);
        if (answer.Status == StatusCodes.Status204NoContent) return;
        var reply = encrypted && answer.Body.Length > 0 ? vault.Encrypt(answer.Body) : answer.Body;
        context.Response.ContentType = answer.IsPage ? "text/html; charset=utf-8" : "text/plain; charset=utf-8";
        await context.Response.WriteAsync(reply, context.RequestAborted).ConfigureAwait(false);
    }

    /// <summary>Browsers name the page that asks, and call this machine by a foreign name if somebody has tricked them. The game does neither.</summary>
    private static bool IsFromWebPage(HttpRequest request) =>
        request.Headers.ContainsKey("Origin") || request.Headers["Sec-Fetch-Site"].ToString() is "cross-site" or "same-site"
            || !(request.Host.Host == "localhost" || IPAddress.TryParse(request.Host.Host, out var host) && IPAddress.IsLoopback(host));

    /// <summary>A zipped text that is damaged counts as none, and so does one that would grow without end.</summary>
    private static async Task<string> Read(HttpContext context, bool isZipped)
    {
        using var zip = isZipped ? new GZipStream(context.Request.Body, CompressionMode.Decompress) : null;
        using var reader = new StreamReader(zip ?? context.Request.Body, Encoding.UTF8);
        if (!isZipped) return await reader.ReadToEndAsync(context.RequestAborted).ConfigureAwait(false);
        var (text, part) = (new StringBuilder(), new char[16 * 1024]);
        try
        {
            while (await reader.ReadAsync(part, context.RequestAborted).ConfigureAwait(false) is > 0 and var length)
                if (text.Append(part, 0, length).Length > LongestBody) return "";
        }
        catch (InvalidDataException)
        {
            return "";
        }
        return text.ToString();
    }

    /// <summary>The others have their turn meanwhile, and nobody keeps the server from ending.</summary>
    private async Task<Answer> Wait(Request request, Answer answer, CancellationToken aborted)
    {
        using var stop = CancellationTokenSource.CreateLinkedTokenSource(aborted, host.Lifetime.ApplicationStopping);
        for (var waited = 0.0; answer.Patience > waited; waited += Step)
        {
            await Task.Delay(TimeSpan.FromSeconds(Step), stop.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            if (stop.IsCancellationRequested) break;
            answer = Answer(request);
        }
        return answer;
    }

    private Answer Answer(Request request)
    {
        lock (turn)
        {
            try
            {
                return routes.Handle(request);
            }
            catch (SqliteException error) when (error.SqliteErrorCode is SQLitePCL.raw.SQLITE_FULL or SQLitePCL.raw.SQLITE_IOERR && reserve.GiveUp())
            {
                settings.Log($"The disk is full: {error.Message}");
                return Answer(request);
            }
            catch (Exception error)
            {
                settings.Log($"{request.Path}: {error.GetType().Name}: {error.Message}");
                // The game keeps what could not be stored and sends it again. Who cannot log in would be asked to do so again for ever.
                return request.Path.StartsWith("/api/auth/", StringComparison.Ordinal) ? Wire.Answer.Failed
                    : error is not SqliteException ? Wire.Answer.SessionExpired
                    : request.Path == GameEndpoint.Path ? Wire.Answer.NotStored : Wire.Answer.Error(503);
            }
        }
    }
}
