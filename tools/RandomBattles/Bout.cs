using Stonewake.Engine;
using Stonewake.RandomBattles.Rules;

namespace Stonewake.RandomBattles;

/// <summary>Plays an encounter to its end: with second tries, once more from the beginning, and raids that are left and gone on with.</summary>
internal sealed class Bout(HeadlessHost host, Stage? stage, Terms terms, Random random)
{
    private const double Stall = 1.5;
    private const int RareStall = 200, MostTries = 3, LongestVisit = 30;

    private readonly Hand hand = new(random, terms.HasStage);

    public Course Course { get; } = new();
    public List<string> Faults { get; } = [];
    public bool IsVictory { get; private set; }
    public int Turns { get; private set; }

    public void Play(Encounter encounter)
    {
        while (encounter.Kind == eKind.RAID && random.Next(2) == 0 && !RaidBook.IsOver && Faults.Count == 0) Visit(encounter, random.Next(1, LongestVisit));
        if (Faults.Count == 0 && (encounter.Kind != eKind.RAID || !RaidBook.IsOver)) Visit(encounter, int.MaxValue);
    }

    /// <param name="leaveAfter">So many turns.</param>
    private void Visit(Encounter encounter, int leaveAfter)
    {
        using var match = new Match(host, stage?.View);
        var battle = match.Scene;
        Load();
        for (var tries = 1; ; tries++)
        {
            match.End = null;
            var rules = AllRules.Make();
            while (match.End is null && battle.TurnsTaken < leaveAfter)
            {
                Step(battle);
                Faults.AddRange(rules.SelectMany(rule => rule.Broken(battle)));
                if (Faults.Count > 0) break;
            }
            (Turns, IsVictory) = (battle.TurnsTaken, match.End is { Victory: true });
            if (match.End is null)
            {
                if (Faults.Count == 0) RaidBook.Note(battle);
                return;
            }
            if (tries == MostTries) return;
            if (!IsVictory && battle.Mode.OffersSecondTry(battle)) battle.restartCurrentWave();
            else if (encounter.Kind == eKind.LEVEL && random.Next(4) == 0) Load();
            else return;
        }

        void Load()
        {
            encounter.Load(battle, terms.IsWatched ? null : new SceneSimulationData(1));
            battle.setTimeForCharacterActions(SpeedMultiplierManager.Instance.getMultiplierValueAt(terms.Speed - 1));
        }
    }

    private void Step(Scene battle)
    {
        battle.AutoMode = !terms.IsByHand;
        if (terms.IsByHand && hand.Play(battle) is { Length: > 0 } fault) Faults.Add(fault);
        Stage.OpenTrunk(battle);
        stage?.Await();
        host.RunFrame(terms.HasStalls && random.Next(RareStall) == 0 ? Stall : terms.Frame);
        Course.Note(battle);
    }
}
