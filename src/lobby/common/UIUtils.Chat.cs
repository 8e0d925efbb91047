using Chat;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Model.Chat;
using Vantorra.Logic.GamingPeripheralSystem.Runtime.Chat;

namespace Tovan.Vantorra.GamingPeripheralSystem;

// What chat lines say.
public static partial class UIUtils
{
    /// <summary>As it stands there: whoever shows it leaves tags alone.</summary>
    public static string GetChatMsgTxt(ChatMsgModelData? data) => data?.MsgType switch
    {
        ChatMsgType.ChatMsgTypeText => data.TextMsg.Content,
        ChatMsgType.ChatMsgTypeEnlist => GetChatEnlistTextMsg(data.EnlistMsg.GameMode),
        ChatMsgType.ChatMsgTypeShort => GetChatShortMsgTxt(data.ShortMsg.MsgId),
        _ => data?.TextMsg?.Content ?? "",
    };

    public static string GetChatEnlistTextMsg(int gameMode) => Texts.Of("UIUtils.cs_14", GetModeName(gameMode));

    public static string GetChatShortMsgTxt(int shortType) => Texts.Of(shortType switch
    {
        ChatConst.SHORT_MSG_JOIN_TEAM => "UIUtils.cs_16",
        ChatConst.SHORT_MSG_PLAY_FREE_ROAM => "UIUtils.cs_18",
        ChatConst.SHORT_MSG_PLAY_BATTLE_ROYALE => "UIUtils.cs_17",
        _ => "UIUtils.cs_15",
    });

    public static Sprite? GetChatChannelImg(ChatChannel channel) => Picture(channel switch
    {
        ChatChannel.World => "Chat/Texture/ShijieOff.png",
        ChatChannel.Friend => "Hall/Atlas/Pengyou_Home.png",
        ChatChannel.Room => "Chat/Texture/FangjianOff.png",
        _ => "Chat/Texture/DuiwuOff.png",
    });
}
