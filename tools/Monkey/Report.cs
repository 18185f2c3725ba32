using System.Text.RegularExpressions;

namespace Stonewake.Monkeys;

/// <summary>What was found, each thing once with its number and the first place where it was seen.</summary>
internal sealed partial class Report(int seed)
{
    public const string Exception = "exception", DeadEnd = "dead end", Loss = "loss", Apart = "apart";
    private static readonly string[] Order = [Exception, DeadEnd, Loss, Apart, "error", "warning", "dead button", "raw text", "cut text", "slow frame", "note"];

    private sealed class Finding
    {
        public int Count;
        public required string Kind, First, Message;
    }

    private readonly Dictionary<string, Finding> findings = [];
    private readonly Queue<string> last = new();

    private readonly Queue<string> deeds = new();

    /// <summary>What the server was told last.</summary>
    public string Deeds => string.Join(" > ", deeds);

    public int Presses { get; private set; }
    /// <summary>Where the player is.</summary>
    public string Place { get; set; } = "start";
    public double Time { get; set; }
    public bool IsLoud { get; init; }

    public void Pressed(string what)
    {
        Presses++;
        last.Enqueue(what);
        if (last.Count > 5) last.Dequeue();
        if (IsLoud) Console.WriteLine($"{Time,8:0.0} {Place}: {what}");
    }

    public void Did(string action)
    {
        deeds.Enqueue(action.Length > 160 ? action[..160] + "…" : action);
        if (deeds.Count > 6) deeds.Dequeue();
        if (IsLoud) Console.WriteLine($"{Time,8:0.0}   -> {action}");
    }

    /// <param name="path">The object; without one the last presses stand there.</param>
    /// <param name="cause">What makes it the same finding, if not the message.</param>
    public void Add(string kind, string message, string path = "", string detail = "", string? cause = null)
    {
        lock (findings)
        {
            var key = $"{kind} {Number().Replace(cause ?? message, "#")} {path}";
            if (!findings.TryGetValue(key, out var known))
            {
                var first = $"{Place}\t{(path.Length > 0 ? path : "after " + string.Join(" > ", last.ToArray()))}\tseed {seed}, press {Presses}, {Time:0} s";
                findings[key] = known = new Finding
                {
                    Kind = kind, Message = (message + (detail.Length > 0 ? "  | " + detail : "")).ReplaceLineEndings(" "), First = first
                };
                if (IsLoud) Console.WriteLine($"         {kind}: {message} {path}");
            }
            known.Count++;
        }
    }

    public int Count(string kind)
    {
        lock (findings) return findings.Values.Count(finding => finding.Kind == kind);
    }

    /// <summary>Kind, number, message, screen, object path, seed.</summary>
    public void Print(TextWriter to)
    {
        lock (findings)
            foreach (var finding in findings.Values.OrderBy(finding => Array.IndexOf(Order, finding.Kind)).ThenByDescending(finding => finding.Count))
                to.WriteLine($"{finding.Kind}\t{finding.Count}x\t{finding.Message}\t{finding.First}");
    }

    [GeneratedRegex(@"\d[\d.,]*")] private static partial Regex Number();
}
