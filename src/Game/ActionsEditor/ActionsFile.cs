using System.Text;
using Stonewake.Engine.Recipes;

namespace Stonewake.Game.ActionsEditor;

/// <summary>
/// One file of actions that is being edited. Only the lines of what has changed are written anew: comments, order and whatever goes without saying stay
/// as their author left them.
/// </summary>
public sealed class ActionsFile
{
    private const string Decoration = "decoration";

    /// <summary>Empty lines and comments belong to the line that follows them. Each text has its end of line.</summary>
    private readonly record struct Piece(string Before, string Line, string Kind, int Number);

    private readonly AssetFolder folder;
    private readonly string element;
    private readonly Func<string, string> forAll;
    private readonly Func<string, float> hitOf;

    /// <param name="path">Of the asset, without ending.</param>
    /// <param name="forAll">Makes a name of one element fit all of them, as in "{Element}Hit", if all have it.</param>
    public ActionsFile(AssetFolder folder, string path, Func<string, string, string> forAll)
    {
        this.folder = folder;
        var found = ActionsDataLoader.FileOf(folder, path);
        var word = path[(path.LastIndexOf('_') + 1)..];
        // What a creature does with its element is written once for all of them.
        var isOfElement = found is null && CreatureConfigurationsManager.Instance.isElementValid(word);
        (File, element) = found ?? (folder.Root + (isOfElement ? path[..^word.Length] + "element" : path) + ".actions", isOfElement ? word : "");
        this.forAll = element == "" ? static name => name : name => forAll(name, element);
        hitOf = effect => ActionsDataLoader.HitOf(folder, effect);
        Text = System.IO.File.Exists(File) ? System.IO.File.ReadAllText(File) : null;
    }

    public string File { get; }

    /// <summary>As it was read or written last; null if there was no file.</summary>
    public string? Text { get; private set; }

    /// <summary>Written for all elements, though it is seen with one.</summary>
    public bool IsForAllElements => element != "";

    /// <summary>What it says now.</summary>
    /// <exception cref="RecipeException">It has a fault; the message names the line.</exception>
    public ActionsData Read() => Read(Text ?? "");

    /// <summary>What the file would say.</summary>
    public string Write(ActionsData data)
    {
        var pieces = Cut(Text ?? "", out var tail);
        var newLine = Text is not null && Text.Contains("\r\n") ? "\r\n" : "\n";
        var before = Read();
        var written = new StringBuilder();
        WriteHead(written, pieces.FindAll(static piece => piece.Kind is "extends" or "height" or "shadow" or Decoration), before, data, newLine);

        var byNumber = pieces.ToDictionary(static piece => piece.Number);
        var used = new HashSet<int>();
        for (var i = 0; i < data.m_kCharacterActions.Count; i++)
        {
            var action = data.m_kCharacterActions[i];
            if (action.IsInherited) continue;
            // Several names may share what follows.
            var names = new List<CharacterAction> { action };
            while (action.Line > 0 && data.m_kCharacterActions.ElementAtOrDefault(i + 1) is { IsInherited: false } next
                && next.Line == action.Line && SaysTheSame(action, next))
            {
                names.Add(next);
                i++;
            }
            var isNew = !byNumber.TryGetValue(action.Line, out var head);
            var was = before.m_kCharacterActions.FindAll(other => !other.IsInherited && other.Line == action.Line);
            if (isNew || !used.Add(action.Line)) written.Append(written.Length > 0 ? newLine : "");
            else written.Append(head.Before);
            written.Append(!isNew && was.Count == names.Count && HeadOf(was) == HeadOf(names)
                ? head.Line
                : HeadOf(names) + (isNew ? "" : CommentOf(head.Line)) + newLine);
            foreach (var happening in action.m_kActionEvents)
            {
                if (!ActionLines.CanWrite(happening)) continue;
                var old = was.Count == 0 ? null : was[0].m_kActionEvents.Find(other => other.Line == happening.Line);
                if (happening.Line == 0 || old is null || !byNumber.TryGetValue(happening.Line, out var piece))
                    written.Append(ActionLines.Write(happening, action, hitOf, forAll)).Append(newLine);
                else written.Append(piece.Before).Append(ActionLines.Change(piece.Line, (old, was[0]), (happening, action), hitOf, forAll));
            }
            EndLine(written, newLine);
        }
        // Comments at the end belong to nobody.
        return written.Append(tail).ToString() is var whole && Text is not null && !Text.EndsWith('\n') && whole == Text + newLine ? Text : whole;
    }

    /// <summary>Brings the file to what was edited.</summary>
    /// <returns>False if that is what it says already.</returns>
    /// <exception cref="IOException">It can't be written, or somebody else has changed it meanwhile. Then it is as it was.</exception>
    public bool Save(ActionsData data)
    {
        var next = Write(data);
        if (next == Text || Text is null && next == "") return false;
        // A line that can't be read again would cost all actions of the file.
        var lines = LinesOf(Read(next), data);
        Restore(next);
        lines();
        return true;
    }

    /// <summary>Makes it say this; null for no file.</summary>
    /// <exception cref="IOException">It can't be written, or somebody else has changed it meanwhile. Then it is as it was.</exception>
    public void Restore(string? next)
    {
        if ((System.IO.File.Exists(File) ? System.IO.File.ReadAllText(File) : null) != Text) throw new IOException("Somebody else has changed the file");
        var beside = File + ".new";
        try
        {
            if (next is null) System.IO.File.Delete(File);
            else
            {
                Directory.CreateDirectory(Path.GetDirectoryName(File)!);
                using (var stream = new FileStream(beside, FileMode.Create))
                {
                    stream.Write(Encoding.UTF8.GetBytes(next));
                    stream.Flush(flushToDisk: true);
                }
                System.IO.File.Move(beside, File, overwrite: true);
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            System.IO.File.Delete(beside);
            throw new IOException(error.Message, error);
        }
        Text = next;
    }

    private ActionsData Read(string said) => ActionsDataLoader.Read(ActionsDataLoader.For(element, said), Path.GetFileName(File), folder);

    /// <summary>Tells the edited actions where they stand now.</summary>
    private static Action LinesOf(ActionsData read, ActionsData edited)
    {
        var own = read.m_kCharacterActions.FindAll(static action => !action.IsInherited);
        var wanted = edited.m_kCharacterActions.FindAll(static action => !action.IsInherited);
        if (!own.Select(static action => action.m_strActionName).SequenceEqual(wanted.Select(static action => action.m_strActionName)))
            throw new IOException("Two actions have one name");
        var pairs = own.Zip(wanted).Select(static pair => (pair.First, pair.Second, Events: pair.Second.m_kActionEvents.FindAll(ActionLines.CanWrite)))
            .ToArray();
        if (pairs.Any(static pair => pair.First.m_kActionEvents.Count != pair.Events.Count)) throw new IOException("The actions would not read back");
        return () =>
        {
            foreach (var (at, action, events) in pairs)
            {
                action.Line = at.Line;
                for (var i = 0; i < events.Count; i++) events[i].Line = at.m_kActionEvents[i].Line;
            }
        };
    }

    private static void WriteHead(StringBuilder written, List<Piece> pieces, ActionsData before, ActionsData data, string newLine)
    {
        var height = before.m_fModelDefaultHeight == data.m_fModelDefaultHeight ? null : $"height {ActionLines.Short(data.m_fModelDefaultHeight)}";
        var shadow = (before.m_fModelShadowXScale, before.m_fModelShadowZScale) == (data.m_fModelShadowXScale, data.m_fModelShadowZScale) ? null
            : $"shadow {ActionLines.Short(data.m_fModelShadowXScale)} {ActionLines.Short(data.m_fModelShadowZScale)}";
        var (were, are) = (before.m_kCharacterDecorations, data.m_kCharacterDecorations);
        int old = 0, now = 0;
        var left = "";
        foreach (var (comments, line, kind, _) in pieces)
        {
            var changed = kind == "height" ? height : kind == "shadow" ? shadow : null;
            if (kind == Decoration)
            {
                var (was, others) = (were[old], were[++old..]);
                var isGone = now == are.Count || are[now] != was && are.Count - now <= others.Count && others.Contains(are[now]);
                // What stands above several of them goes with the last one.
                left = comments == "" ? left : comments;
                if (isGone) continue;
                changed = are[now] == was ? null : ActionLines.Write(are[now]);
                now++;
                written.Append(left);
                left = "";
            }
            else written.Append(comments);
            if (changed is null) written.Append(line);
            else written.Append(changed).Append(CommentOf(line)).Append(newLine);
            if (kind == "height") height = null;
            if (kind == "shadow") shadow = null;
        }
        foreach (var line in (IEnumerable<string?>)[height, shadow, .. are.Skip(now).Select(ActionLines.Write)])
            if (line is not null) Add(line);
        EndLine(written, newLine);

        void Add(string line)
        {
            EndLine(written, newLine);
            written.Append(line).Append(newLine);
        }
    }

    private static void EndLine(StringBuilder written, string newLine)
    {
        if (written.Length > 0 && written[^1] != '\n') written.Append(newLine);
    }

    private static string HeadOf(List<CharacterAction> names)
    {
        var action = names[0];
        var head = $"action {string.Join(' ', names.Select(static one => one.m_strActionName))} {action.m_iNeutralActionTimeMS}";
        if (GameOf(action) != "") head += $" game {GameOf(action)}";
        return action.m_fCameraUseProbability == 0 ? head : $"{head} chance {ActionLines.Short(action.m_fCameraUseProbability)}";
    }

    private static string GameOf(CharacterAction action) => action.m_strAssignedGameAction == action.m_strActionName ? "" : action.m_strAssignedGameAction;

    private bool SaysTheSame(CharacterAction one, CharacterAction other) =>
        (one.m_iNeutralActionTimeMS, one.m_fCameraUseProbability, GameOf(one)) == (other.m_iNeutralActionTimeMS, other.m_fCameraUseProbability, GameOf(other))
        && one.m_kActionEvents.Where(ActionLines.CanWrite).Select(happening => ActionLines.Write(happening, one, hitOf))
            .SequenceEqual(other.m_kActionEvents.Where(ActionLines.CanWrite).Select(happening => ActionLines.Write(happening, other, hitOf)));

    private static string CommentOf(string line) => line.IndexOf("//", StringComparison.Ordinal) is >= 0 and var at ? " " + line[at..].TrimEnd() : "";

    private static List<Piece> Cut(string text, out string tail)
    {
        var pieces = new List<Piece>();
        var before = new StringBuilder();
        var number = 0;
        for (int from = 0, end; from < text.Length; from = end)
        {
            end = text.IndexOf('\n', from) is >= 0 and var at ? at + 1 : text.Length;
            number++;
            var line = text[from..end];
            var said = line.Split("//")[0].Trim();
            if (said == "")
            {
                before.Append(line);
                continue;
            }
            pieces.Add(new Piece(before.ToString(), line, said.Split((char[]?)null)[0], number));
            before.Clear();
        }
        tail = before.ToString();
        return pieces;
    }
}
