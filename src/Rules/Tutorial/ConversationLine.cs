using Stonewake.Rules.Definitions;

namespace Stonewake.Rules.Tutorial;

/// <summary>A sentence of a conversation; its skus give the order.</summary>
/// <param name="OtherSpeaker">Who stands opposite and listens.</param>
/// <param name="Position">"left" or "right", where the speaker stands.</param>
[Table("conversationsDefinitions")]
public sealed record ConversationLine(string Sku, string Group, string Tid, [Names(typeof(TInterlocutor))] string Speaker = "",
    [Names(typeof(TInterlocutor))] string OtherSpeaker = "", string Position = "");

/// <summary>Somebody who speaks.</summary>
/// <param name="Prefab">The picture's path.</param>
/// <param name="Color">Of the lace at the name, in six hexadecimal digits.</param>
[Table("tutorialInterlocutorsDefinitions")]
public sealed record TInterlocutor(string Sku, string Tid, [Names("{0}")] string Prefab, string Color);
