using System.Numerics;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Models;

/// <summary>The mood of a person. Each mood has brows and mouths of its own, and the lids follow.</summary>
public sealed class PersonFace : Component
{
    public enum Moods { Calm, Glad, Cross }

    private const double MouthMoves = 8;     // in a second of speech

    /// <summary>How much of the eyes the lids cover, and how far they sink towards the nose.</summary>
    private static readonly Vector2[] Lids = [Vector2.Zero, new(0.04f, -0.10f), new(0.10f, 0.34f)];

    private Moods mood;
    private bool speaks, isOpen, lidsMoved;

    /// <summary>Shown for some moods only; the words that say for which stand at the same place in the other list.</summary>
    [TemplateField] public List<SurfaceView> Views { get; set; } = [];
    [TemplateField] public List<string> Words { get; set; } = [];
    [TemplateField] public List<SurfaceView> Eyes { get; set; } = [];

    [TemplateField]
    public Moods Mood
    {
        get => mood;
        set
        {
            mood = value;
            Show();
        }
    }

    /// <summary>The mouth opens and closes.</summary>
    [TemplateField]
    public bool Speaks
    {
        get => speaks;
        set
        {
            (speaks, isOpen) = (value, value);
            Show();
        }
    }

    public static bool Knows(string word) => word is "open" or "shut" || Enum.TryParse<Moods>(word, ignoreCase: true, out _);

    protected internal override void OnEnabled() => Show();

    protected internal override void OnFrame()
    {
        if (!speaks || (int)(World.Current.Clock.GameTime * MouthMoves) % 2 == 0 == isOpen) return;
        isOpen = !isOpen;
        Show();
    }

    private void Show()
    {
        for (var i = 0; i < Views.Count; i++) Views[i].ComponentEnabled = Words[i].Split(' ').All(Fits);
        // Eyes that never change keep the material that they share.
        if (!Created || mood == Moods.Calm && !lidsMoved) return;
        lidsMoved = true;
        foreach (var eyes in Eyes)
            if (eyes.Material is { } material) material.Set("_MoodLid", new Vector4(Lids[(int)mood], 0, 0));
    }

    private bool Fits(string word) => word == (isOpen ? "open" : "shut") || word.Equals(mood.ToString(), StringComparison.OrdinalIgnoreCase);
}
