using Stonewake.Engine.Audio.Synthesis;
using Stonewake.Engine.Platform;
using Stonewake.Engine.Recipes;

namespace Stonewake.Engine.Audio.Voices;

/// <summary>All voices and moods of one text: "mood name ..." or "Creature ...", one a line. A sound is a creature with its mood: "DewBlob1/hurt".</summary>
internal sealed class VoiceBook : ISoundBook
{
    private readonly Dictionary<string, CreatureVoice> voices = [];
    private readonly Dictionary<string, Mood> moods = [];
    private readonly Studio studio;
    private readonly EngineLog log;
    private readonly string path;

    public VoiceBook(Studio studio, EngineLog log, string path, string text)
    {
        (this.studio, this.log, this.path) = (studio, log, path);
        foreach (var line in IndentedLine.ReadAll(text, path))
            line.Read(words =>
            {
                if (words[0] == "mood") IndentedLine.Pairs(words.AsSpan(2), (moods[words[1]] = new Mood()).Set);
                else IndentedLine.Pairs(words.AsSpan(1), (voices[words[0]] = new CreatureVoice()).Set);
            });
    }

    public SoundClip? Find(string name)
    {
        var end = name.LastIndexOf('/');
        if (end < 0 || !voices.TryGetValue(name[..end], out var voice) || !moods.TryGetValue(name[(end + 1)..], out var mood)) return null;
        return new SoundClip(Wave.Samples(VoicePlayer.Milliseconds(voice, mood)), () => studio.Render(synthesiser =>
        {
            var call = new VoicePlayer(synthesiser).Render(voice, mood, Dice.Seed(name[..end]));
            return Studio.Pack(call.Left, call.Right);
        }, $"{path}/{name}", log));
    }
}
