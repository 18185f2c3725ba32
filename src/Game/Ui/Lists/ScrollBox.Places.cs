using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Lists;

/// <summary>Where the elements stand, and which of them are seen.</summary>
public sealed partial class ScrollBox
{
    /// <summary>From where to where each element reaches, in the direction of scrolling.</summary>
    private readonly List<(float Start, float End)> mSpans = [];
    private (int First, int Last) mShown = (0, -1);

    /// <summary>Gives every element its place; done once a frame however many were added.</summary>
    private void Arrange()
    {
        if (mIsArranged) return;
        mIsArranged = true;
        var room = Across(OriginalArea) - 2 * Across(Pad);
        float start = Along(Pad), side = 0, thickness = 0;
        mSpans.Clear();
        var places = new Vector2[mObjects.Count];
        for (var i = 0; i < mObjects.Count; i++)
        {
            var size = SizeOf(mObjects[i]);
            if (i > 0 && (!Multi || side + Across(size) > room + 0.5f))
            {
                start += thickness + Along(Gap);
                side = thickness = 0;
            }
            places[i] = new Vector2(side, start);
            mSpans.Add((start, start + Along(size)));
            side += Across(size) + Across(Gap);
            thickness = MathF.Max(thickness, Along(size));
        }
        var length = MathF.Max(start + thickness + Along(Pad), Along(mLeastSize));
        var visible = Along(OriginalArea);
        var lead = mCenterWhenPossible && length < visible ? (visible - length) / 2 : 0;
        var margin = mObjects.Count == 0 ? 0 : Across(Pad) + Margin(room);
        for (var i = 0; i < places.Length; i++)
        {
            mSpans[i] = (mSpans[i].Start + lead, mSpans[i].End + lead);
            Move(mObjects[i], IsVertical ? new Vector2(places[i].X + margin, -places[i].Y - lead) : new Vector2(places[i].Y + lead, -places[i].X - margin));
        }
        mMovesElements = false;
        length = MathF.Max(length, visible);
        Content.SizeDelta = IsVertical ? new Vector2(OriginalArea.X, length) : new Vector2(length, OriginalArea.Y);
    }

    /// <summary>Puts a full line into the middle; a last one that is shorter begins where the others do.</summary>
    private float Margin(float room)
    {
        var size = Across(SizeOf(mObjects[0]));
        var fit = Multi && size > 0 ? Math.Max(1, (int)((room + Across(Gap) + 0.5f) / (size + Across(Gap)))) : 1;
        return MathF.Max(0, (room - fit * size - (fit - 1) * Across(Gap)) / 2);
    }

    private void Move(SceneObject element, Vector2 place)
    {
        var rect = (RectNode)element.Node;
        if (rect.AnchoredPosition == place) return;
        if (mMovesElements && element.ActiveSelf) mMoves.addMovementRT(element, CloseGap, 0, IEaseFunction.eType.E_ACCEL_BREAK, false, false, new Vector3(place, 0), local: true);
        else rect.AnchoredPosition = place;
    }

    /// <summary>Only what has come into view or left it is touched.</summary>
    private void ShowVisible()
    {
        if (mSpans.Count == 0) mShown = (0, -1);
        var from = MathF.Abs(Along(Content.AnchoredPosition));
        var to = from + Along(OriginalArea);
        var first = mSpans.FindIndex(span => span.End > from);
        var last = first < 0 ? -1 : mSpans.FindLastIndex(span => span.Start < to);
        if (first < 0) first = 0;
        for (var i = mShown.First; i <= Math.Min(mShown.Last, mObjects.Count - 1); i++)
            if ((i < first || i > last) && mObjects[i].Exists()) mObjects[i].SetActive(false);
        for (var i = first; i <= last; i++)
        {
            var element = mObjects[i];
            if (!element.Exists()) continue;
            element.SetActive(true);
            var (start, end) = mSpans[i];
            var seen = (MathF.Min(end, to) - MathF.Max(start, from)) / MathF.Max(end - start, 1);
            if (!CalculateAlpha) seen = 1;
            if (seen < 0.999f || element.Get<AlphaGroup>() != null) element.GetOrAdd<AlphaGroup>().Alpha = Math.Clamp(seen * 2.5f, 0, 1);
        }
        mShown = (first, last);
    }

    private static Vector2 SizeOf(SceneObject element) =>
        element.Exists() ? ((RectNode)element.Node).Rect.Size * new Vector2(element.Node.LocalScale.X, element.Node.LocalScale.Y) : default;
}
