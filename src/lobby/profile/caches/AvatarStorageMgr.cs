using System.Globalization;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Picture;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem.UserInfo;

public static partial class LRUCacheMgr
{
    /// <summary>Pictures of friends and champions on this machine, for seven days.</summary>
    public sealed class AvatarStorageMgr
    {
        private const string StorageFile = "AvatarTmp";
        private const long DaysKeptMs = 7 * 24 * 60 * 60 * 1000;

        private readonly Dictionary<int, string> _uidHeadImgMap = [];
        private readonly Dictionary<int, Sprite?> _storageImgMap = [];

        public AvatarStorageMgr() => InitStorageMap();

        public string StoragePath { get; } = Path.Combine(DataFolder.Path, StorageFile);

        public bool Contains(int uid) => _uidHeadImgMap.ContainsKey(uid);

        public string GetStorageHeadImg(int uid) => _uidHeadImgMap.GetValueOrDefault(uid, "");

        public Sprite? GetSprite(int uid)
        {
            if (!_uidHeadImgMap.ContainsKey(uid))
            {
                return null;
            }

            if (!_storageImgMap.TryGetValue(uid, out Sprite? picture) || !picture)
            {
                _storageImgMap[uid] = picture = LoadSprite(uid);
            }

            return picture;
        }

        public void StorageImage(byte[] bytes, string headImg, int uid)
        {
            if (!UIUtils.IsOwnPicture(headImg))
            {
                return;
            }

            try
            {
                if (_uidHeadImgMap.TryGetValue(uid, out string? old) && old != headImg)
                {
                    File.Delete(FileOf(old));
                    _storageImgMap.Remove(uid);
                }

                File.WriteAllBytes(FileOf(headImg), bytes);
                _uidHeadImgMap[uid] = headImg;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Kernel.Log.Error("An error occurred:{0}", error.Message);
            }
        }

        private string FileOf(string headImg) => Path.Combine(StoragePath, headImg + ".png");

        private Sprite? LoadSprite(int uid)
        {
            string path = FileOf(_uidHeadImgMap[uid]);
            try
            {
                return Texture.Decode(File.ReadAllBytes(path), path) is { } picture ? new Sprite(picture) : null;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Kernel.Log.Error("失败！ filepath{0}", path);
                return null;
            }
        }

        /// <summary>By this machine's clock: the servers' is not known yet when the lobby starts.</summary>
        private void InitStorageMap()
        {
            long now = Clock.UtcNowMilliseconds;
            string stamp = Kernel.LocalSave.GetString(Const.CustomAvatarStorageStamp);
            bool isCurrent = long.TryParse(stamp, NumberStyles.Integer, CultureInfo.InvariantCulture, out long wiped) && now - wiped <= DaysKeptMs;
            try
            {
                if (!isCurrent && Directory.Exists(StoragePath))
                {
                    Directory.Delete(StoragePath, recursive: true);
                }

                PrivateStorage.CreateFolder(StoragePath);
                foreach (string file in Directory.EnumerateFiles(StoragePath))
                {
                    if (UIUtils.ParseFileNameTouid(Path.GetFileName(file)) is (> 0 and var uid, var headImg))
                    {
                        _uidHeadImgMap[uid] = headImg;
                    }
                }
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Kernel.Log.Error("An error occurred:{0}", error.Message);
            }

            if (!isCurrent)
            {
                Kernel.LocalSave.SetString(Const.CustomAvatarStorageStamp, now.ToString(CultureInfo.InvariantCulture));
            }
        }
    }
}
