using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Voice.Consts;

namespace Tovan.Voice;

public sealed partial class VoiceManager
{
    /// <summary>Gets the player's signature and enters a voice room with it.</summary>
    public sealed class EnterTask(VoiceManager voiceManager, string uid, string roomId, bool isSingleMode, Action<bool>? callBack) : IVoiceTask
    {
        public string RoomId => roomId;

        public static string HMACSHA1Encrypt(string text, string key) =>
            Convert.ToBase64String(HMACSHA1.HashData(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(text)));

        public void Excute() => GetUserSigId(uid, roomId, (isSigned, userSig) =>
        {
            if (!isSigned)
            {
                InvokeCallBack(false);
                return;
            }

            voiceManager.SetIsSingleMode(isSingleMode);
            voiceManager.setPrivateConfig();
            voiceManager.voiceSDK?.SetSystemVolumeType(1);
            voiceManager.voiceSDK?.EnterRoom(GetSDKId(), userSig, uid, roomId, voiceManager._data!);
        });

        public void InvokeCallBack(bool succcess)
        {
            callBack?.Invoke(succcess);
            if (succcess)
            {
                voiceManager.SetVoiceTrackStartTime();
                voiceManager.SetRoomId(roomId);
            }

            voiceManager.OnTaskComplete();
        }

        /// <summary>The signature in a reply such as {"code": 200, "result": {"user_sig": "..."}}; null in any other.</summary>
        private static string? ReadSignature(string reply)
        {
            try
            {
                return JsonNode.Parse(reply) is JsonObject answer && $"{answer["code"]}" == "200" ? $"{(answer["result"] as JsonObject)?["user_sig"]}" : null;
            }
            catch (JsonException)
            {
                return null;
            }
        }

        private static uint GetSDKId() => AppConfig.IsDebug ? RtcManagerConst.SDKAPPIDDebug : RtcManagerConst.SDKAPPIDRelease;

        private static void GetUserSigId(string uid, string roomId, Action<bool, string> callback)
        {
            if (AppConfig.IsDebug && RtcManagerConst.DebugSignatureUrl is { Length: > 0 } url)
            {
                WebForm form = new WebForm().AddField("uid", uid).AddField("rid", roomId).AddField("game_type", "40");
                HttpUtils.SendPostRequest(url, form, (isSuccess, text) =>
                {
                    string? signature = isSuccess ? ReadSignature(text) : null;
                    callback(!string.IsNullOrEmpty(signature), signature ?? "");
                }).Forget();
            }
            else if (Kernel.Inst.GetModule<IGamingPeripheralSystem>() is { } lobby)
            {
                lobby.ReqGetTencentUserSig(uid, signature => callback(true, signature), () => callback(false, ""));
            }
            else
            {
                callback(false, "");
            }
        }
    }
}
