using System.Globalization;
using Stonewake.Engine.Audio;
using Stonewake.Tests;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Listen;

/// <summary>Fights at each speed, and counts the blows and other sounds that the game asks for and nobody hears.</summary>
internal static class Fights
{
    private const int Longest = 75, Members = 4, FightsOfEach = 2;
    private static readonly string[] Blows = ["/impact_", "/hit", "/HIT"];

    private sealed class Count
    {
        private readonly Dictionary<long, bool> blows = [];

        private readonly SortedDictionary<string, int> refused = new(StringComparer.Ordinal);
        private int all;

        /// <summary>Several sounds may make one blow: it is silent if none of them is heard.</summary>
        public override string ToString() =>
            $"{blows.Values.Count(static heard => !heard)} of {blows.Count} blows silent, {refused.Values.Sum()} of {all} sounds not heard: "
            + string.Join(", ", refused.Select(static sound => $"{sound.Key} {sound.Value}"));

        public void Add(string sound, int channel)
        {
            if (sound.Contains("/UI", StringComparison.Ordinal)) return;
            all++;
            var source = channel < 0 ? null : ObjectSearch.Find("GameLoop")!.GetAll<SoundSource>().ElementAt(channel);
            var isHeard = source != null && World.Current.Service<SoundMixer>().Group(source.Group).Fader > MixerGroup.Least;
            var name = sound[(sound.LastIndexOf('/') + 1)..];
            if (!isHeard) refused[name] = refused.GetValueOrDefault(name) + 1;
            // All takes are there, as they are after the first fights.
            if (World.Current.Assets.Load<SoundClip>(sound).Exists(out var clip))
                foreach (var take in clip.OtherTakes.Append(clip)) take.Prepare().Wait();
            if (!Array.Exists(Blows, blow => sound.Contains(blow, StringComparison.Ordinal))) return;
            var frame = World.Current.Clock.Frame;
            blows[frame] = blows.GetValueOrDefault(frame) || isHeard;
        }
    }

    private static bool IsOver() => PopupManager.Instance.exists("VictoryNavNew") || PopupManager.Instance.exists("DefeatNavNew");

    public static IEnumerable<(int Speed, short[] Samples)> Record()
    {
        using var game = new PlayedGame(rich: true);
        var recorder = Recorder.Begin(game.World);
        game.LogIn();
        game.Run(1);
        for (var speed = 1; speed <= 3; speed++)
        {
            var count = new Count();
            var samples = new List<short>();
            for (var fight = 0; fight < FightsOfEach; fight++)
            {
                if (speed + fight > 1) ManagerGameFlow.getThis().changeState(E_MAP_DETAIL, PopupManager.Instance.closeAll, "region_0000");
                else
                {
                    game.Tap("BattleButton");
                    game.Run(2);
                    game.Tap("RegionPuddingMoor");
                }
                game.RunUntil(static () => ManagerGameFlow.getThis().CanChangeState && ScreenManager.Instance.exists("MapDetail"));
                game.Run(2);
                game.Tap("ButtonPlay");
                game.RunUntil(static () => ManagerGameFlow.getThis().CanChangeState && ScreenManager.Instance.exists("CharacterSelection"));
                game.Run(2);
                var screen = ScreenManager.Instance.get<ScreenCharacterSelection>("CharacterSelection")!;
                for (var i = 0; i < Members && screen.CountSelected < Members; i++) game.Tap(screen.ScrollList!.getAt(i)!);
                PersistenceManager.Instance.SpeedSelected = speed;
                game.Tap("Start");
                game.RunUntil(static () => Scene.Current is { IsAllysTurn: true } or { AutoMode: true });
                Scene.Current!.AutoMode = true;
                recorder.Samples.Clear();
                GameAudioManager.SharedInstance.Asked += count.Add;
                for (var time = 0; time < Longest && !IsOver(); time++) game.Run(1);
                GameAudioManager.SharedInstance.Asked -= count.Add;
                samples.AddRange(recorder.Samples);
                game.Run(5);
            }
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"x{speed}: {count}"));
            yield return (speed, [.. samples]);
        }
    }
}
