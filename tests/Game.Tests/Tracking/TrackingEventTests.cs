using static Stonewake.Game.Tracking.TrackingEvent.EParameterResult;

namespace Stonewake.Game.Tests.Tracking;

public sealed class TrackingEventTests
{
    /// <summary>A value of another type leaves the parameter empty, or a wrong call would spoil the record unseen.</summary>
    [Theory]
    [InlineData("STRING:5", "abcdefgh", E_PARAM_OK, "abcde")]
    [InlineData("STRING", 5, E_PARAM_WRONG_TYPE, "")]
    [InlineData("INT", 5, E_PARAM_OK, "5")]
    [InlineData("INT", 5L, E_PARAM_WRONG_TYPE, "")]
    [InlineData("LONG", 5, E_PARAM_WRONG_TYPE, "")]
    [InlineData("FLOAT", 0.5f, E_PARAM_OK, "0.5")]
    [InlineData("BOOL", true, E_PARAM_OK, "true")]
    [InlineData("TRACK_OS", "mine", E_PARAM_PROTECTED, "")]
    [InlineData("TRACK_VEXO_PUSH_NOTIF", 1, E_PARAM_OK, "1")]
    public void A_parameter_takes_values_of_its_own_type(string type, object value, TrackingEvent.EParameterResult result, string stored)
    {
        var tracked = new TrackingEvent("test");
        tracked.AddParameter(new("value", type));
        Assert.Equal((result, E_PARAM_NOT_EXISTS), (tracked.SetParameterValue("value", value), tracked.SetParameterValue("other", value)));
        Assert.Equal(stored, tracked.SerializeAsJSON().Text("value"));
    }
}
