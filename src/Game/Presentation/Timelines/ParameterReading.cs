using System.Globalization;

namespace Stonewake.Game.Presentation.Timelines;

/// <summary>Action data write a place as three numbers with commas between them.</summary>
public static class ParameterReading
{
    public static Vector3 Vector(this JsonNode? parameters, string key, string otherwise = "") => ToVector(parameters.Text(key, otherwise));

    public static Vector3 ToVector(string text)
    {
        if (text == "") return Vector3.Zero;
        var parts = text.Split(',');
        return new Vector3(Number(parts[0]), Number(parts[1]), Number(parts[2]));
    }

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
