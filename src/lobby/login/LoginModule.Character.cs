using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;
using VantorraV2.Http.PeripheralSystem.User;
using VantorraV2.User;
using Tip = Qavi.Tip;

namespace Tovan.Vantorra.GamingPeripheralSystem;

// Name, gender and picture.
public sealed partial class LoginModule
{
    /// <summary>Part of every name of a picture that a player brought himself.</summary>
    internal const string OwnPicture = "x_";

    /// <summary>No other picture is taken meanwhile.</summary>
    public bool IsUploadingAvatar { get; private set; }

    public void CreateCharacter(int Gender, string NickName, string headImg, string uploadHeadUrl, Texture? texture, Action? action, Action? failAction = null) =>
        UserDataManager.Inst.ReqInitUserInfo(
            new InitUserInfoCs { Gender = Gender, Nickname = NickName, HeadImg = headImg },
            reply =>
            {
                UserInfoModule profile = GamingPeripheralSystem.Instance.GetModule<UserInfoModule>()!;

                // At once: the hall asks who is there. The picture may take its time.
                profile.SetUser(reply.User);
                if (headImg.Contains(OwnPicture, StringComparison.Ordinal) && texture is not null)
                {
                    UploadHeadImg(uploadHeadUrl, texture, null);
                }

                action?.Invoke();
            },
            (_, _, _) => failAction?.Invoke());

    public void FetchRandomNickname(Action<string>? callback) =>
        UserDataManager.Inst.ReqFetchRandNickname(new FetchRandNicknameCs(), reply => callback?.Invoke(reply.Nickname));

    public void UploadHeadImg(string headIconUrl, Texture texture, Action? callback) => Upload(headIconUrl, texture, callback).Forget();

    private async GameTask Upload(string address, Texture texture, Action? callback)
    {
        IsUploadingAvatar = true;
        try
        {
            WebRequest request = WebRequest.Put(address, texture.EncodePng());
            await request;
            if (!request.IsSuccess)
            {
                throw new IOException(request.Error);
            }
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            Kernel.Log.Error(error.Message);
            Tip.Show(Texts.Of("LoginModule.cs_3"));
            return;
        }
        finally
        {
            IsUploadingAvatar = false;
        }

        Tip.Show(Texts.Of("LoginModule.cs_2"));
        callback?.Invoke();
    }
}
