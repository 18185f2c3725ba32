using Stonewake.Rules.Collection;
using static Stonewake.Game.Flow.IManagerGameFlowAction.eActionType;

namespace Stonewake.Game.Collection;

public static class WikiActions
{
    extension(ManagerGameFlow flow)
    {
        public void addActionWikiGetAll(Action? callbackWhenDone, bool sendNow) =>
            flow.__postAction(new ManagerGameFlowActionGameActionWikiGetAll(callbackWhenDone, sendNow));

        public void addActionWikiVoteGet(string creatureSku, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionWikiVoteGet(creatureSku, callbackWhenDone));

        public void addActionWikiVoteGetAll(Action? callbackWhenDone, bool sendNow) =>
            flow.__postAction(new ManagerGameFlowActionGameActionWikiVoteGetAll(callbackWhenDone, sendNow));

        public void addActionWikiVoteChoice(string creatureSku, IReadOnlyList<string> likes, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionWikiVoteChoice(creatureSku, likes, callbackWhenDone));

        public void addActionWikiVoteStar(string creatureSku, int score, Action? callbackWhenDone) =>
            flow.__postAction(new ManagerGameFlowActionGameActionWikiVoteStar(creatureSku, score, callbackWhenDone));
    }
}

/// <summary>All forms of a creature share one page: that of the first.</summary>
public abstract class WikiAction(string name, IManagerGameFlowAction.eActionType type, string words, string creatureSku, Action? callbackWhenDone)
    : ManagerGameFlowActionGameAction(name, type, words, callbackWhenDone)
{
    protected string CreatureSku { get; } = CreatureManager.Instance.getTopParent(creatureSku);
    protected static WikiManager Wiki => WikiManager.Instance;
    protected override JsonObject getData() => new() { ["sku"] = CreatureSku };
}

public sealed class ManagerGameFlowActionGameActionWikiGet(string creatureSku, Action? callbackWhenDone)
    : WikiAction("wiki/get", E_WIKI_GET, "wiki get", creatureSku, callbackWhenDone)
{
    protected override void __process(JsonObject? response) => Wiki.setDataForCreature(CreatureSku, response);
}

public sealed class ManagerGameFlowActionGameActionWikiGetAll(Action? callbackWhenDone, bool sendNow)
    : ManagerGameFlowActionGameAction("wiki/getall", E_WIKI_GET_ALL, "wiki get all", callbackWhenDone)
{
    public override bool SendNow => sendNow;

    protected override void __process(JsonObject? response)
    {
        foreach (var (sku, data) in response.Members("entries") ?? [])
            if (data is JsonObject) WikiManager.Instance.setDataForCreature(sku, data);
    }
}

public sealed class ManagerGameFlowActionGameActionWikiVoteGet(string creatureSku, Action? callbackWhenDone)
    : WikiAction("wiki/vote/get", E_WIKI_VOTE_GET, "wiki vote get", creatureSku, callbackWhenDone)
{
    protected override void __process(JsonObject? response)
    {
        if (response.Has("sku")) Wiki.loadVote(CreatureSku, response);
    }
}

public sealed class ManagerGameFlowActionGameActionWikiVoteGetAll(Action? callbackWhenDone, bool sendNow)
    : ManagerGameFlowActionGameAction("wiki/vote/getall", E_WIKI_VOTE_GET_ALL, "wiki vote get all", callbackWhenDone)
{
    public override bool SendNow => sendNow;

    protected override void __process(JsonObject? response)
    {
        if (response.Items("votes") is not { } votes) return;
        WikiManager.Instance.forgetVotes();
        foreach (var vote in votes)
            if (vote.Text("sku") is { Length: > 0 } sku) WikiManager.Instance.loadVote(sku, vote);
    }
}

/// <summary>What the creature is good for.</summary>
public sealed class ManagerGameFlowActionGameActionWikiVoteChoice(string creatureSku, IEnumerable<string> likes, Action? callbackWhenDone)
    : WikiAction("wiki/vote/choice", E_WIKI_VOTE_CHOICE, "wiki vote choice", creatureSku, callbackWhenDone)
{
    private readonly string[] mLikes = [.. likes.Select(Wiki.getFieldBySku).OfType<TField>().Select(static field => field.Field)];

    public override bool SendNow => true;
    public override bool NeedToWaitProcessToReplayToGame => true;

    protected override JsonObject getData() =>
        new() { ["sku"] = CreatureSku, ["likes"] = new JsonArray([.. mLikes.Select(static like => JsonValue.Create(like))]) };

    protected override void __process(JsonObject? response)
    {
        Wiki.decreaseMyVotedFieldSkusForCreatureFromVoted(CreatureSku);
        Wiki.addVotedFieldFieldsForCreature(CreatureSku, mLikes);
        Wiki.increaseMyVotedFieldSkusForCreatureFromVoted(CreatureSku);
        TrackingStatesManager.Instance.TrackMonsterRanked(CreatureSku);
    }
}

public sealed class ManagerGameFlowActionGameActionWikiVoteStar(string creatureSku, int score, Action? callbackWhenDone)
    : WikiAction("wiki/vote/star", E_WIKI_VOTE_STAR, "wiki vote star", creatureSku, callbackWhenDone)
{
    public override bool SendNow => true;
    public override bool NeedToWaitProcessToReplayToGame => true;
    protected override JsonObject getData() => new() { ["sku"] = CreatureSku, ["score"] = score };
    protected override void __process(JsonObject? response)
    {
        Wiki.decrementMyStarsForCreature(CreatureSku);
        Wiki.setMyStarsForCreature(CreatureSku, score);
        Wiki.incrementMyStarsForCreature(CreatureSku, score);
        TrackingStatesManager.Instance.TrackMonsterRanked(CreatureSku);
    }
}
