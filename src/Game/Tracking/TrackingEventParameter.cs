using System.Globalization;
using System.Runtime.InteropServices;

namespace Stonewake.Game.Tracking;

/// <summary>One value of an event. Types that begin with "TRACK_" fill themselves.</summary>
public sealed class TrackingEventParameter
{
    private const string c_strAutoFilledParameterPrefix = "TRACK_", Push = "TRACK_VEXO_PUSH_NOTIF";

    private readonly int m_iMaxValueSize = -1;

    public TrackingEventParameter(string name, string type)
    {
        Name = name;
        if (type.Contains("STRING") && type.Split(':') is [_, var limit, ..] && int.TryParse(limit, CultureInfo.InvariantCulture, out var size))
            m_iMaxValueSize = size;
        Type = type.Contains("STRING") ? "STRING" : type.Contains("LONG") ? "LONG" : type.Contains("INT") ? "INT" : type;
    }

    public TrackingEventParameter(TrackingEventParameter definition) =>
        (Name, Type, m_iMaxValueSize, m_kPossibleValues, m_bCanBeNull) = (definition.Name, definition.Type,
            definition.m_iMaxValueSize, definition.m_kPossibleValues, definition.m_bCanBeNull);

    public string Name { get; }
    public string Type { get; }

    /// <summary>What the definition expects. Other values are taken too.</summary>
    public IReadOnlyList<string> m_kPossibleValues { get; init; } = [];
    public bool m_bCanBeNull { get; init; }

    public string? GetFilledValue { get; private set; } = "";
    public bool IsFilled { get; private set; }

    public void SetParamValue(string? value)
    {
        GetFilledValue = m_iMaxValueSize > 0 && value?.Length > m_iMaxValueSize ? value[..m_iMaxValueSize] : value;
        IsFilled = true;
    }

    /// <summary>None for types that nobody knows, and for those that fill themselves.</summary>
    public static Type? GetTypeForParameter(string type, out bool isProtected)
    {
        isProtected = type.Contains(c_strAutoFilledParameterPrefix);
        if (isProtected) return type == Push ? typeof(int) : null;
        return type.ToUpperInvariant() switch
        {
            "STRING" => typeof(string),
            "INT" => typeof(int),
            "LONG" => typeof(long),
            "FLOAT" => typeof(float),
            "BOOL" => typeof(bool),
            _ => null,
        };
    }

    public object? GetFilledValueWithType()
    {
        if (GetFilledValue is null && m_bCanBeNull) return null;
        var text = GetFilledValue ?? "";
        var type = GetTypeForParameter(Type, out _);
        if (type == typeof(int)) return int.TryParse(text, CultureInfo.InvariantCulture, out var whole) ? whole : 0;
        if (type == typeof(float)) return float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0f;
        if (type == typeof(bool)) return bool.TryParse(text, out var flag) ? flag : text.Length > 0;
        return text;
    }

    public void FillAutomaticParameter()
    {
        if (!Type.Contains(c_strAutoFilledParameterPrefix)) return;
        var (config, device) = (TrackingManager.SharedInstance.GetTrackingConfig(), DeviceUtilsManager.SharedInstance);
        var value = Type switch
        {
            "TRACK_CONNECTION" => config?.m_strTrackingID == "0" ? "Offline"
                : device.internetReachability == NetworkReachability.LocalArea ? "WiFi"
                : device.GetCurrentInternetTechnology(),
            "TRACK_OS" => RuntimeInformation.OSDescription,
            "TRACK_COUNTRY_CODE" => device.GetDeviceCountryCode(),
            "TRACK_LOCAL_TIME" => TimeUtils.Local(TimeUtils.NowUTC).ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture),
            "TRACK_APP_PUSH" => device.CheckAppOpenedBy() switch
            {
                DeviceUtilsManager.EAppOpenedBy.E_OPENED_BY_PUSH_NOTIFICATION => "push",
                DeviceUtilsManager.EAppOpenedBy.E_OPENED_BY_LOCAL_NOTIFICATION => "local",
                _ => "appicon",
            },
            "TRACK_SESSION_NUMBER" => (config?.m_iSessionNumber ?? -1).ToString(CultureInfo.InvariantCulture),
            "TRACK_VEXO_HARDWARE" => DeviceUtilsManager.GetDeviceModel(),
            Push => device.CheckAppOpenedBy() == DeviceUtilsManager.EAppOpenedBy.E_OPENED_BY_ICON ? "0" : "1",
            "TRACK_VEXO_INSTALL_DATE" => DeviceUtilsManager.GetInstallDate().ToString(CultureInfo.InvariantCulture),
            "TRACK_VEXO_PROVIDER_AUTH" => "SilentLogin",
            "TRACK_VEXO_PLAYER_ID" => "NOT_DEFINED",
            "TRACK_VEXO_MARKETING_ID" => GDPRManager.SharedInstance.IsAgeRestrictionEnabled() ? "0000000000"
                : GameSessionManager.SharedInstance.GetDeviceMarketingID() is { Length: > 0 } id ? id : "NotAvailable",
            _ => null,
        };
        if (value is not null) SetParamValue(value);
    }
}
