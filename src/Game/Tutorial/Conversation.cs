using Stonewake.Rules.Tutorial;

namespace Stonewake.Game.Tutorial;

/// <summary>One line of a conversation.</summary>
public sealed record Sentence(string Speaker, string Text, Sentence.ePosition Position, string OtherSpeaker)
{
    /// <summary>Where the speaker stands.</summary>
    public enum ePosition { ANY, LEFT, RIGHT }
}

/// <summary>What people say to each other, and how far they are.</summary>
public sealed class Conversation
{
    private readonly List<Sentence> sentences = [];
    private int current;

    public bool IsDone => current >= sentences.Count;

    public IEnumerable<string> GetSpeakers() =>
        sentences.SelectMany(static line => new[] { line.Speaker, line.OtherSpeaker }).Where(static person => person.Length > 0).Distinct();

    public Sentence? GetSentence() => IsDone ? null : sentences[current];

    public Sentence? Next()
    {
        current++;
        return GetSentence();
    }

    public void AddSentence(string speaker, string text, Sentence.ePosition position, string otherSpeaker = "") =>
        sentences.Add(new(speaker, text, position, otherSpeaker));
}

/// <summary>The conversations of the content.</summary>
public sealed class ConversationManager
{
    public static ConversationManager Instance => SingletonManager.Get<ConversationManager>();

    public bool Exists(string group) => Lines(group).Any();

    /// <summary>From the first line on. Unknown ones are not played.</summary>
    public void Play(params string[] groups)
    {
        var conversation = new Conversation();
        foreach (var line in groups.SelectMany(Lines).OrderBy(static line => line.Sku, StringComparer.Ordinal))
            conversation.AddSentence(line.Speaker, line.Tid, GetPositionFromString(line.Position), line.OtherSpeaker);
        if (!conversation.IsDone) TutorialDialog.Show(conversation);
    }

    private static Sentence.ePosition GetPositionFromString(string name) => name switch
    {
        "left" => Sentence.ePosition.LEFT,
        "right" => Sentence.ePosition.RIGHT,
        _ => Sentence.ePosition.ANY
    };

    private static IEnumerable<ConversationLine> Lines(string group) =>
        DefinitionsManager.SharedInstance.Table<ConversationLine>().Where(line => line.Group == group);
}
