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
using Stonewake.Rules.Wire;
using Stonewake.Server.Actions;
using Stonewake.Server.Players;
using Stonewake.Server.Storage;
using Stonewake.Server.Wire;

namespace Stonewake.Server;

/// <summary>The game server for one player on his own machine. It listens on the loopback interface only, takes requests one after
/// the other and answers none before its changes are on the disk.</summary>
public sealed class LocalServer : IAsyncDisposable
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
        (database, Recovery) = DatabaseFile.Open(settings.DataFile, settings.UtcNow, settings.Log);
        if (settings.HasCheats) settings.Skipped = TimeSpan.FromSeconds(Cheats.SkippedBefore(database));
        reserve = new Reserve(settings.DataFile + ".reserve");
        reserve.Take();
        copies = new SafetyCopies(settings.DataFile, reserve, () => settings.UtcNow, settings.Log);
        database.Committed += copies.Changed;
        var content = new ServerContent(settings.AssetFolder, settings.Log);
        var accounts = new Accounts(database, content, settings, () => $"http://127.0.0.1:{Port}{ChatEndpoint.Path}");
        accounts.AddTo(routes);
        new ChatEndpoint(database, accounts, settings).AddTo(routes);
        new PlayerRequests(database, accounts, settings).AddTo(routes);
        new RecordEndpoint(database, accounts, settings).AddTo(routes);
        new HelpEndpoint(content, settings).AddTo(routes);
        new GameEndpoint(database, accounts, reserve, settings).AddTo(routes);

        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        // One player needs no threads that hand requests to each other.
        builder.WebHost.UseKestrelCore().UseSockets(static sockets => sockets.UnsafePreferInlineScheduling = true).ConfigureKestrel(kestrel =>
        {
            kestrel.Listen(IPAddress.Loopback, settings.Port, static listen => listen.Protocols = HttpProtocols.Http1);
            kestrel.Limits.MaxRequestBodySize = LongestBody;
            kestrel.AddServerHeader = false;
        });
        host = builder.Build();
        host.Run(Serve);
    }

    public int Port { get; private set; }

    /// <summary>What became of a damaged file, if there was one.</summary>
    public Recovery? Recovery { get; }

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

    private async Task Serve(HttpContext context)
    {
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
        var request = new Request(path, query, encrypted ? vault.Decrypt(body) : body);
        var answer = Answer(request);
        if (answer.Patience > 0) answer = await Wait(request, answer, context.RequestAborted).ConfigureAwait(false);
        context.Response.StatusCode = answer.Status;
        if (answer.ConnectedUsers is { } users) context.Response.Headers["Connected-Users"] = users.ToString(CultureInfo.InvariantCulture);
        if (answer.Status == StatusCodes.Status204NoContent) return;
        var text = encrypted && answer.Body.Length > 0 ? vault.Encrypt(answer.Body) : answer.Body;
        context.Response.ContentType = answer.IsPage ? "text/html; charset=utf-8" : "text/plain; charset=utf-8";
        await context.Response.WriteAsync(text, context.RequestAborted).ConfigureAwait(false);
    }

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
