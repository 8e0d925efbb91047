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

    /// <summary>A name that shows nothing could not be found or told apart.</summary>
    public static void CheckName(string name)
    {
        Check(name.Length, Name);
        if (!Nickname.IsVisible(name))
        {
            throw new Refusal(Refusal.BadRequest, "EditNicknamePanel.cs_1", Pb.ErrorCode.ParamError);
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
