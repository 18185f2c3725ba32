using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Words for the effects that a unit receives. They rise one after the other.</summary>
public sealed class CreatureIngredientFeedback : Component
{
    private const float NEW_FEEDBACK_INTERVAL = 0.5f;

    private readonly Queue<(string Text, bool Positive)> pending = [];
    private readonly List<CreatureDamagePoints> running = [];
    private double mLastTextFeedBackTS = -1;

    public void Add(string text, bool positive) => pending.Enqueue((text, positive));

    protected override void OnFrame()
    {
        for (var i = running.Count - 1; i >= 0; i--)
        {
            if (running[i].Alpha > 0) continue;
            running[i].Owner.Destroy();
            running.RemoveAt(i);
        }
        var now = World.Current.Clock.GameTime;
        if (pending.Count == 0 || now - mLastTextFeedBackTS <= NEW_FEEDBACK_INTERVAL) return;
        mLastTextFeedBackTS = now;
        var (text, positive) = pending.Dequeue();
        var word = Node.Make<CreatureDamagePoints>("UI/Prefabs/InGame/" + (positive ? "NumbersPositiveEffect" : "NumbersNegativeEffect"));
        word.setWord("", text);
        running.Add(word);
    }
}
