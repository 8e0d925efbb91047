using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Tells analytics that something was said. What friends write to each other is nobody else's business.</summary>
internal static class ChatTrack
{
    private const int FreeRoam = 4;

    public static void Sent(string scene, string contentType, string? subType, string? content, bool isSent, bool isInFreeRoam = false, int friendUid = 0)
    {
        Dictionary<string, object?> properties = new()
        {
            ["game_type"] = GamingPeripheralSystem.LobbyGameType,
            ["scene"] = scene,
            ["content_type"] = contentType,
            ["result"] = isSent ? 1 : 0,
            ["mode_type"] = isInFreeRoam ? FreeRoam : null,
        };
        Add("sub_content_type", subType);
        Add("content", content);
        Add("target_id", friendUid == 0 ? null : friendUid.ToString(System.Globalization.CultureInfo.InvariantCulture));
        Kernel.Inst.GetModule<ISdk>()?.TrackEvent("SendMsgPublic", properties);

        void Add(string name, string? value)
        {
            if (value is not null)
            {
                properties[name] = value;
            }
        }
    }
}
