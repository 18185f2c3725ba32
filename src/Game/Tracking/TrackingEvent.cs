using System.Globalization;

namespace Stonewake.Game.Tracking;

/// <summary>A service that wants to hear of an event. "etl" is the game server's own record.</summary>
public enum ETrackAPIs { E_TRACK_API_NONE, E_TRACK_API_FLURRY, E_TRACK_API_FACEBOOK, E_TRACK_API_APPSFLYER, E_TRACK_API_VEXO, E_TRACK_API_ETL }

public enum ETrackResult
{
    E_TRACK_OK, E_TRACK_PARAMS_NOT_FULFILLED, E_TRACK_API_NOT_INITIALISED, E_TRACK_NOT_REACHABLE, E_TRACK_FAILED, E_TRACK_ANALYTICS_DISABLED,
    E_TRACK_LOG_COUNT_EXCEEDED, E_TRACK_LOGGING_DELAYED, E_TRACK_PARAMS_COUNT_EXCEEDED, E_TRACK_UNIQUE_COUNT_EXCEEDED,
}

/// <summary>Something that happened, as its definition describes it. Only <see cref="TrackingManager"/> makes new ones.</summary>
public sealed class TrackingEvent
{
    public enum EParameterResult { E_PARAM_OK, E_PARAM_WRONG_TYPE, E_PARAM_PROTECTED, E_PARAM_NOT_EXISTS }

    private readonly List<TrackingEventParameter> m_kParameters = [];
    private readonly List<ETrackAPIs> m_kTrackingEventAPIs = [];

    public TrackingEvent(string name) => Name = name;

    public TrackingEvent(TrackingEvent definition, bool fillAutomaticParameters) : this(definition.Name)
    {
        m_kTrackingEventAPIs = definition.m_kTrackingEventAPIs;
        foreach (var parameter in definition.m_kParameters) m_kParameters.Add(new(parameter));
        if (!fillAutomaticParameters) return;
        foreach (var parameter in m_kParameters) parameter.FillAutomaticParameter();
    }

    public string Name { get; }

    /// <summary>Milliseconds since 1970. No two events of a device have the same.</summary>
    public long TimeStamp { get; set; }

    public IReadOnlyList<ETrackAPIs> GetAPIs() => m_kTrackingEventAPIs;
    public TrackingEventParameter? GetParameter(string name) => m_kParameters.Find(parameter => parameter.Name == name);
    public void AddParameter(TrackingEventParameter parameter) => m_kParameters.Add(parameter);

    public void AddAPI(string service)
    {
        var api = Enum.TryParse<ETrackAPIs>("E_TRACK_API_" + service.Trim(), ignoreCase: true, out var known) ? known : ETrackAPIs.E_TRACK_API_NONE;
        if (!m_kTrackingEventAPIs.Contains(api)) m_kTrackingEventAPIs.Add(api);
    }

    /// <summary>The value must be of the very type that the definition names.</summary>
    public EParameterResult SetParameterValue(string name, object? value)
    {
        if (GetParameter(name) is not { } parameter) return EParameterResult.E_PARAM_NOT_EXISTS;
        if (TrackingEventParameter.GetTypeForParameter(parameter.Type, out var isProtected) is not { } type)
            return isProtected ? EParameterResult.E_PARAM_PROTECTED : EParameterResult.E_PARAM_WRONG_TYPE;
        if (value is not null && value.GetType() != type) return EParameterResult.E_PARAM_WRONG_TYPE;
        parameter.SetParamValue(value switch
        {
            bool flag => flag ? "true" : "false",
            IFormattable number => number.ToString(null, CultureInfo.InvariantCulture),
            _ => (string?)value,
        });
        return EParameterResult.E_PARAM_OK;
    }

    public ETrackResult VerifyTrackEvent() =>
        m_kParameters.TrueForAll(static parameter => parameter.IsFilled) ? ETrackResult.E_TRACK_OK : ETrackResult.E_TRACK_PARAMS_NOT_FULFILLED;

    /// <summary>For services that take texts only.</summary>
    public void FillWithParams(Dictionary<string, string?> target)
    {
        target.Clear();
        foreach (var parameter in m_kParameters) target[ServiceName(parameter)] = parameter.GetFilledValue;
    }

    public void FillWithParamsWithType(Dictionary<string, object?> target)
    {
        target.Clear();
        foreach (var parameter in m_kParameters) target[ServiceName(parameter)] = parameter.GetFilledValueWithType();
    }

    public JsonObject SerializeAsJSON()
    {
        var values = new JsonObject();
        foreach (var parameter in m_kParameters) values[parameter.Name] = parameter.GetFilledValue ?? "";
        return values;
    }

    /// <summary>None if no service is known.</summary>
    public JsonArray? GetTrackedAPIs()
    {
        var names = new JsonArray();
        foreach (var api in m_kTrackingEventAPIs)
            if (api != ETrackAPIs.E_TRACK_API_NONE) names.Add(api.ToString()["E_TRACK_API_".Length..].ToLowerInvariant());
        return names.Count > 0 ? names : null;
    }

    public string getUniqueIdentifier(params ReadOnlySpan<int> numbers)
    {
        var text = TimeStamp.ToString(CultureInfo.InvariantCulture);
        foreach (var number in numbers) text += "_" + number.ToString(CultureInfo.InvariantCulture);
        return text;
    }

    private static string ServiceName(TrackingEventParameter parameter) => parameter.Name.Replace("tune_", "").Replace("fb_", "");
}
