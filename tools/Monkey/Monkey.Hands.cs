using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Monkeys;

/// <summary>How it chooses, and what its hands do.</summary>
internal sealed partial class Monkey
{
    private const string Scratch = " scratch";

    private void Wait(Sight sight)
    {
        // Loading takes real time.
        if (sight.Targets.Count == 0 && !isSeen) play.Speed = Math.Min(play.Speed, 4);
        play.Run(0.3 + random.NextDouble());
        if (isCompared) play.Speed = 1000;
    }

    private (string, Target?) Act(Sight sight)
    {
        // A long list is one choice, not five hundred.
        var choices = sight.Targets.GroupBy(static target => target.Name)
            .Select(same => (Name: same.Key, Target: (Target?)same.ElementAt(random.Next(same.Count()))))
            .ToList();
        foreach (var other in (ReadOnlySpan<string>)[" Escape", " anywhere", " patience"]) choices.Add((sight.Top + other, null));
        if (sight.Painted.Count > 0) choices.Add((sight.Top + Scratch, null));
        if (!offers.TryGetValue(sight.Top, out var known)) offers[sight.Top] = known = [];
        known.UnionWith(choices.Select(static choice => choice.Name));
        worth[sight.Top] = known.Max(Promise);

        // Mostly what promises most, now and then anything.
        var sharpness = random.Next(5) == 0 ? 0 : 2;
        var weights = choices.ConvertAll(choice => Math.Pow(Promise(choice.Name), sharpness) * (choice.Target is null
            or { IsLarge: true } or { IsInScene: true }
            ? 0.3
            : 1));
        var lot = random.NextDouble() * weights.Sum();
        var index = weights.FindIndex(weight => (lot -= weight) <= 0);
        var (name, target) = choices[Math.Max(index, 0)];
        if (!habits.TryGetValue(name, out var habit)) habits[name] = habit = new Habit();
        habit.Presses++;
        Report.Pressed(name);
        if (target is not null)
        {
            if (target.Get<TextField>() is not null) Write(target);
            else if (target.Get<ValueSlider>() is not null || target.Get<ScrollView>() is not null) Pull(target);
            else
            {
                if (IsChosen(target)) habit.Effects++;
                Tap(target, habit);
                play.Run(Settle());
                return (name, target);
            }
        }
        else if (name.EndsWith("Escape", StringComparison.Ordinal))
        {
            escapes++;
            Key(Engine.Input.Key.Back);
        }
        else if (name.EndsWith("anywhere", StringComparison.Ordinal)) Somewhere();
        else if (name.EndsWith(Scratch, StringComparison.Ordinal)) Drag(sight.Painted[random.Next(sight.Painted.Count)], RandomWay(300), 10);
        else play.Run(isSeen ? 5 : random.Next(5, 40));
        play.Run(Settle());
        return (name, null);
    }

    private double Promise(string name) => Math.Max(Appeal(name), leads.TryGetValue(name, out var place) ? 0.85 * worth.GetValueOrDefault(place) : 0);
    private double Settle() => 0.4 + random.NextDouble() * 0.8;
    private double Appeal(string name) => Math.Pow(1 + (habits.GetValueOrDefault(name)?.Presses ?? 0), -1.2);

    /// <summary>The open tab, or what is selected in a list: it does nothing, and rightly so.</summary>
    private static bool IsChosen(Target target) => target.Get<ImageView>()?.Sprite?.Texture is VectorPicture { Ramp: "gold" } frame
        && frame.Path.EndsWith("/Tab", StringComparison.Ordinal)
        || target.Thing.FindBelow("SelectedItem") is { ActiveSelf: true };

    private static InputState Input => InputState.Current;

    private void Key(Key key)
    {
        Input.PressKey(key);
        play.Run(0.05);
        Input.ReleaseKey(key);
    }

    private void Press(Vector2 at, double held)
    {
        Down(at);
        play.Run(held);
        Input.Release(play.Pointer);
        play.Run(0.04);
    }

    private void Down(Vector2 at)
    {
        play.Pointer = at;
        Input.Press(at);
    }

    private void Tap(Target target, Habit habit)
    {
        var button = target.Get<PushButton>();
        if (button is not null && !target.IsLarge)
        {
            var clicked = typeof(PushButton).GetField(nameof(PushButton.Clicked),
                System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic);
            (habit.IsButton, habit.IsHeard) = (true,
                habit.IsHeard || clicked is null || clicked.GetValue(button) is not null
                    || target.Thing.Components.Count(static part => part is IPointerClick or IPointerDown) > 1);
        }
        switch (random.Next(20))
        {
            case 0 or 1: Press(target.At, 1.3); break;
            case 2: Drag(target.At, RandomWay(300), 10); break;
            case 3 or 4 or 5:
                Press(target.At, 0.03);
                Press(target.At, 0.03);
                break;
            default: Press(target.At, 0.07); break;
        }
    }

    private void Write(Target target)
    {
        Press(target.At, 0.07);
        Input.Type(Words[random.Next(Words.Length)]);
        play.Run(0.1);
        if (random.Next(3) > 0) Key(random.Next(4) == 0 ? Engine.Input.Key.Back : Engine.Input.Key.Enter);
    }

    private void Pull(Target target)
    {
        if (random.Next(3) == 0)
        {
            play.Pointer = target.At;
            play.Run(0.04);
            Input.Turn(new Vector2(0, random.Next(-4, 5)));
            play.Run(0.1);
        }
        else Drag(target.At, RandomWay(600), random.Next(3, 15));
    }

    private void Drag(Vector2 from, Vector2 way, int frames)
    {
        Down(from);
        play.Run(0.04);
        for (var i = 1; i <= frames; i++)
        {
            play.Pointer = from + way * i / frames;
            play.Frame();
        }
        Input.Release(play.Pointer);
        play.Run(0.04);
    }

    private void Somewhere()
    {
        var at = play.World.Window.Size * new Vector2(random.NextSingle(), random.NextSingle());
        if (random.Next(2) == 0) Press(at, 0.07);
        else Drag(at, RandomWay(500), 8);
    }

    private Vector2 RandomWay(float length) => new((random.NextSingle() * 2 - 1) * length, (random.NextSingle() * 2 - 1) * length);
}
