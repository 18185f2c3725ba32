/*
 * Measures the game's login and the work of its server, which runs as a separate process.
 * WithServer gives each figure a new server with an empty folder and removes both afterwards.
 * LogIn drives the real game client against it, while the other figures use a WireClient and send
 * the same action again and again through Play. A client has to log in before Play, and most
 * figures play a while unmeasured first.
 */
using System.Diagnostics;
using System.Globalization;
using Stonewake.Engine;
using Stonewake.Tests;

namespace Stonewake.Benchmarks;

/// <summary>The game and its own server, over the loopback interface.</summary>
internal static class ServerFigures
{
    private const int Actions = 2000;

    public static IEnumerable<Figure> All =>
    [
        new("login to the whole state, processor time", "s", LogIn),
        new("server, actions in packets of one", "a second", () => ActionsPerSecond(1)),
        new("server, actions in packets of twenty", "a second", () => ActionsPerSecond(20)),
        new("server, processor time for an action", "ms", () => WithServer(ProcessorTime)),
        new("server, memory after a thousand actions", "MB", Memory),
    ];

    /// <summary>From the tables of content to the last reply; the middle of seven. The server works in a process of its own.</summary>
    private static double LogIn() => WithServer((server, folder) =>
    {
        var times = new double[7];
        for (var run = 0; run < times.Length; run++)
        {
            // Each run has a host of its own, made before the measuring begins, but the runs share
            // the data folder and the server.
            var host = new HeadlessHost(null, new ManualClock(DateTime.UtcNow));
            host.World.Device.DataFolder = folder;
            PersistenceManager.Instance.AcceptedLegal = true;
            var before = Process.GetCurrentProcess().TotalProcessorTime;
            // Reading the tables belongs to the figure, so it stands after the first look at the
            // processor time.
            ContentManager.InitDefinitions();
            ServerManager.SharedInstance.Initialise(new ServerConfig
            {
                m_strServerURL = "127.0.0.1", m_strServerPort = server.Port.ToString(CultureInfo.InvariantCulture),
                m_strApplicationParole = ServerProcess.Secret
            });
            ManagerGameFlow.getThis();
            while (!ManagerLogin.getThis().Finished)
            {
                host.RunFrame();
                // Lets the server answer. Sleeping takes no processor time, so it doesn't weigh on
                // the figure.
                Thread.Sleep(1);
            }
            // Processor time of this process alone; the server's share is not in it.
            times[run] = (Process.GetCurrentProcess().TotalProcessorTime - before).TotalSeconds;
        }
        Array.Sort(times);
        return times[times.Length / 2];
    });

    /// <summary>Every packet is on the disk before it is answered.</summary>
    private static double ActionsPerSecond(int together) => WithServer((server, _) =>
    {
        using var client = new WireClient(server.Port, ServerProcess.Secret);
        client.LogIn();
        // Two hundred actions ahead, so that client and server have their code ready when the
        // watch starts.
        Play(client, 200, together);
        var start = Stopwatch.GetTimestamp();
        Play(client, Actions, together);
        return Actions / Stopwatch.GetElapsedTime(start).TotalSeconds;
    });

    private static double ProcessorTime(ServerProcess server, string folder)
    {
        using var client = new WireClient(server.Port, ServerProcess.Secret);
        client.LogIn();
        Play(client, 1000, 10);
        var before = server.ProcessorTime;
        Play(client, Actions, 10);
        // Read from the server's process, so the client's work isn't counted. The 2000 actions go
        // in 200 packets of ten, and the cost of a packet is spread over its ten.
        return (server.ProcessorTime - before).TotalMilliseconds / Actions;
    }

    private static double Memory() => WithServer((server, _) =>
    {
        using var client = new WireClient(server.Port, ServerProcess.Secret);
        client.LogIn();
        client.Do("universe");
        client.Do("rng/previsualize");
        Play(client, 1000, 1);
        return server.Memory;
    });

    /// <summary>
    /// Sends whole packets, so the number of actions should be a multiple of the packet size: 2000
    /// by twenty are 100 packets, but 50 by twenty would send 60 and falsify a figure that divides
    /// by 50.
    /// </summary>
    private static void Play(WireClient client, int actions, int together)
    {
        // Parsed once and repeated, so that the client spends little on making its packets.
        var action = ("dungeon/end", (JsonObject)JsonNode.Parse("""
            {"dungeonDifficultyLevel":"difficulty_level_0000","success":true,"creatures":["1","2","3"],"killed":[],"wave":3,
             "rewards":[{"type":"sc","quantity":60},{"type":"xp","quantity":50},{"type":"evolutionItem","sku":"evolve_item_0000","quantity":2}]}
            """)!);
        // A refusal ends the run, because refused actions would be cheaper and spoil the figure.
        for (var sent = 0; sent < actions; sent += together)
            if (client.Send(client.Batch([.. Enumerable.Repeat(action, together)])).Status != 200)
                throw new InvalidOperationException("The server refuses to work.");
    }

    private static double WithServer(Func<ServerProcess, string, double> measure)
    {
        var folder = Directory.CreateTempSubdirectory("stonewake-figures-").FullName;
        try
        {
            // The server is disposed of when this block is left, before the folder with its
            // database is deleted in finally. That holds as well when the measuring throws.
            using var server = new ServerProcess(Path.Combine(folder, "player.db"));
            return measure(server, folder);
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }
}
