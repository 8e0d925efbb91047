using Google.Protobuf;
using Tovan.Account;

namespace Tovan.LocalServer;

/// <summary>How much players may put into what others have to read, in characters, bytes or entries.</summary>
internal static class Limits
{
    public const int Name = 32;
    public const int Picture = 256;
    public const int CustomData = 48 * 1024;
    public const int WheelTuning = 4 * 1024;
    public const int ChatLine = 4 * 1024;
    public const int Feedback = 4 * 1024;
    public const int RoomSettings = 32;
    public const int Uids = 500;
    public const int StateParams = 16;
    public const int ListedRooms = 500;
    public const int FriendRequests = 200;

    /// <summary>Of all that one answer lists. Clients refuse longer ones.</summary>
    public const int Answer = 1024 * 1024;

    /// <summary>A name that shows nothing could not be found or told apart.</summary>
    public static void CheckName(string name)
    {
        Check(name.Length, Name);
        if (!Nickname.IsVisible(name))
        {
            throw new Refusal(Refusal.BadRequest, "EditNicknamePanel.cs_1", Pb.ErrorCode.ParamError);
        }
    }

    /// <summary>The first of them, as far as one answer has room; one in any case.</summary>
    public static IEnumerable<T> Fit<T>(IEnumerable<T> all) where T : IMessage
    {
        int length = 0;
        foreach (T message in all)
        {
            int before = length;
            length += message.CalculateSize();
            if (before > 0 && length > Answer)
            {
                yield break;
            }

            yield return message;
        }
    }

    public static void Check(int length, int most)
    {
        if (length > most)
        {
            throw new Refusal(Refusal.BadRequest, "Refusal.TooLong", Pb.ErrorCode.ParamError);
        }
    }
}
