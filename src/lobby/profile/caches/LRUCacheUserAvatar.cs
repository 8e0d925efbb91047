using System.Globalization;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Picture;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem.UserInfo;

public static partial class LRUCacheMgr
{
    /// <summary>Faces of players: those that everybody can choose, and pictures of their own, which are downloaded.</summary>
    public sealed class LRUCacheUserAvatar(int capacity)
    {
        private const long LongestFile = 19 * 1024 * 1024;
        private const long MostPixels = 4096 * 4096;

        private readonly AvatarStorageMgr _avatarStorageMgr = new();
        private readonly LRUCacheList<Face> _cacheList = new(capacity);

        /// <param name="forceUpdate">Also when an older picture of that player is known.</param>
        /// <param name="callbackAfterDownload">Only after a download.</param>
        public async GameTask Put(int uid, string headImg, string headUrl, Action? callbackAfterDownload, bool forceUpdate, bool downloadToStorage)
        {
            // What is kept in memory is newer than what is kept on the disk.
            string known = _cacheList.Get(uid)?.HeadImg ?? _avatarStorageMgr.GetStorageHeadImg(uid);
            if (known.Length > 0 && (known == headImg || !forceUpdate))
            {
                return;
            }

            if (!headImg.Contains(Const.CustomAvatarCode, StringComparison.Ordinal))
            {
                _cacheList.Put(uid, new Face(headImg, SystemFace(headImg)));
                return;
            }

            await DownloadImgUrl(uid, headUrl, headImg, file =>
            {
                if (downloadToStorage || _avatarStorageMgr.Contains(uid))
                {
                    _avatarStorageMgr.StorageImage(file, headImg, uid);
                }

                callbackAfterDownload?.Invoke();
            });
        }

        /// <summary>The callback comes when all of them are there or have failed.</summary>
        public void PutList(IEnumerable<UserBaseInfo> list, Action? callback, bool downloadToStorage) => PutAll([.. list], callback, downloadToStorage).Forget();

        /// <summary>The face that the player has just chosen.</summary>
        public void InitCharacterPut(int uid, string headImg, Sprite? sprite)
        {
            if (_cacheList.Get(uid)?.HeadImg != headImg)
            {
                _cacheList.Put(uid, new Face(headImg, headImg.Contains(Const.CustomAvatarCode, StringComparison.Ordinal) ? sprite : SystemFace(headImg)));
            }
        }

        public Sprite? Get(int uid) => _cacheList.Get(uid)?.Picture ?? _avatarStorageMgr.GetSprite(uid);

        public bool ContainsKey(int uid) => _cacheList.ContainsKey(uid);

        public void Clear() => _cacheList.Clear();

        /// <summary>Whoever's picture cannot be had gets the usual face under its name. It is tried once: screens wait for it.</summary>
        public async GameTask DownloadImgUrl(int uid, string url, string headImg, Action<byte[]>? callback)
        {
            WebRequest request = WebRequest.Get(url);
            request.MaxBytes = LongestFile;
            if (UIUtils.IsOwnPicture(headImg))
            {
                await request;
            }

            if (request.IsSuccess && Texture.Decode(request.Data, headImg, MostPixels) is { } picture)
            {
                _cacheList.Put(uid, new Face(headImg, new Sprite(picture)));
                callback?.Invoke(request.Data);
                return;
            }

            _cacheList.Put(uid, new Face(headImg, UIUtils.GetConfigHeadIcon(Const.DefaultAvatarId)));
            Kernel.Log.Error("下载失败,用默认图，失败的url： {0} \n e:{1}", url, request.Error);
        }

        private static Sprite? SystemFace(string headImg) =>
            UIUtils.GetConfigHeadIcon(int.TryParse(headImg, NumberStyles.Integer, CultureInfo.InvariantCulture, out int id) ? id : Const.DefaultAvatarId);

        private async GameTask PutAll(UserBaseInfo[] list, Action? callback, bool downloadToStorage)
        {
            GameTask[] all = [.. list.Select(user => Put(user.Uid, user.HeadImg, user.HeadUrl, null, forceUpdate: true, downloadToStorage))];
            foreach (GameTask one in all)
            {
                await one;
            }

            callback?.Invoke();
        }

        private sealed record Face(string HeadImg, Sprite? Picture);
    }
}
