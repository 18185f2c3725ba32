/*
 * Animates arbitrary properties and fields through reflection: tracks pair a parsed target with a
 * curve, and a poser blends their values and writes them to the objects below one root. For a
 * frame, Add samples the curves of one or more clips into weighted sums, then Apply turns the sums
 * into means, writes them and clears them. Nothing reaches an object before Apply. StatePlayer
 * keeps one poser per PoserKey, so the members a poser has found outlive a change of clip.
 */
using System.Numerics;
using System.Reflection;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Animation;

/// <summary>Moves placement and any number, vector or colour of components. A track names its target as "path:Component.Member.part".</summary>
public sealed class FieldClip : Clip
{
    public sealed record Track(string Path, string Type, string Member, int Part, Curve Curve);

    public List<Track> Tracks { get; } = [];

    /// <summary>
    /// The key is the same for all clips of this class, so StatePlayer reuses one FieldPoser for
    /// them; the cast in the poser's Add relies on that.
    /// </summary>
    protected internal override object PoserKey => typeof(FieldClip);
    protected internal override ClipPoser NewPoser(SceneObject root) => new FieldPoser(root);

    /// <summary>Adds a track; "Panel/Title:AlphaGroup.Alpha" or ":RectNode.AnchoredPosition.x" for the object itself.</summary>
    public void Add(string target, Curve curve)
    {
        var colon = target.IndexOf(':');
        var parts = target[(colon + 1)..].Split('.');
        if (colon < 0 || parts.Length is < 2 or > 3) throw new FormatException($"'{target}' names no field");
        // Colour letters share the slots of x to w: r is found at 4 and becomes 0, a at 7 becomes
        // 3. Without a part the value goes to slot 0, where Read and Write keep single numbers.
        var part = parts.Length < 3 ? 0 : "xyzwrgba".IndexOf(parts[2], StringComparison.Ordinal) % 4;
        Tracks.Add(new Track(target[..colon], parts[0], parts[1], part, curve));
    }

    internal new float Share(float seconds) => base.Share(seconds);

    private sealed class FieldPoser(SceneObject root) : ClipPoser
    {
        private sealed class Field(object owner, MemberInfo member)
        {
            private readonly Type type = member is PropertyInfo property ? property.PropertyType : ((FieldInfo)member).FieldType;
            private Vector4 sum, weights;

            public void Add(int part, float value, float weight)
            {
                sum[part] += value * weight;
                weights[part] += weight;
            }

            public void Apply()
            {
                if (weights == default) return;
                // The member is written as a whole, so its present value is needed first: a track
                // for y alone must leave x and z as they are.
                var value = Read();
                // Dividing by the weights means they need not add up to 1: 2 with weight 1 and 6
                // with weight 3 give 20 / 4 = 5.
                for (var i = 0; i < 4; i++)
                    if (weights[i] > 0) value[i] = sum[i] / weights[i];
                Write(value);
                (sum, weights) = (default, default);
            }

            private Vector4 Read() => (member is PropertyInfo property ? property.GetValue(owner) : ((FieldInfo)member).GetValue(owner)) switch
            {
                float number => new Vector4(number, 0, 0, 0),
                int number => new Vector4(number, 0, 0, 0),
                bool flag => new Vector4(flag ? 1 : 0, 0, 0, 0),
                Vector2 vector => new Vector4(vector, 0, 0),
                Vector3 vector => new Vector4(vector, 0),
                Vector4 vector => vector,
                Colour colour => colour.ToVector(),
                _ => default,
            };

            private void Write(Vector4 v)
            {
                // Each branch is boxed as the member's own type, as SetValue expects. An int takes
                // the nearest whole number, halves going to the even one (2.5 gives 2); a bool is
                // true from 0.5 on.
                object value = type == typeof(float) ? v.X : type == typeof(int) ? (int)MathF.Round(v.X) : type == typeof(bool) ? v.X >= 0.5f
                    : type == typeof(Vector2) ? new Vector2(v.X, v.Y) : type == typeof(Vector3) ? new Vector3(v.X, v.Y, v.Z)
                    : type == typeof(Colour) ? Colour.FromVector(v) : v;
                if (member is PropertyInfo property) property.SetValue(owner, value);
                else ((FieldInfo)member).SetValue(owner, value);
            }
        }

        /// <summary>
        /// The part is left out of the key, so tracks for x and y of one member meet in one Field
        /// and are written together.
        /// </summary>
        private readonly Dictionary<(string, string, string), Field?> fields = [];

        public override void Add(Clip clip, float seconds, float weight)
        {
            var tracks = (FieldClip)clip;
            var share = tracks.Share(seconds);
            foreach (var track in tracks.Tracks) Find(track)?.Add(track.Part, track.Curve.At(share), weight);
        }

        public override void Apply()
        {
            foreach (var field in fields.Values) field?.Apply();
        }

        /// <summary>A track whose object or component is missing moves nothing.</summary>
        private Field? Find(Track track)
        {
            if (fields.TryGetValue((track.Path, track.Type, track.Member), out var known)) return known;
            var thing = track.Path.Length == 0 ? root : root.FindChild(track.Path);
            object? owner = thing == null ? null : track.Type is "Node" or "RectNode" ? thing.Node
                : track.Type == "SceneObject" ? thing : thing.Components.FirstOrDefault(component => component.GetType().Name == track.Type);
            const BindingFlags any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
            // A property wins over a field of the same name.
            var member = owner is null ? null : (MemberInfo?)owner.GetType().GetProperty(track.Member, any) ?? owner.GetType().GetField(track.Member, any);
            // A miss is stored as null too, so the search runs once per target, and a component
            // added later goes unnoticed by this poser.
            return fields[(track.Path, track.Type, track.Member)] = member is null ? null : new Field(owner!, member);
        }
    }
}
