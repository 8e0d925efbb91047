using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Tovan.Engine;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.LocalServer;

/// <summary>Pictures that players took of themselves. Only they can put one there, with an address that was made for them.</summary>
internal sealed partial class PictureShelf
{
    public const string Path = "/pictures/";

    public const int LongestFile = 20 * 1024 * 1024;

    /// <summary>For each player. Others may still look at the one that he has just taken off.</summary>
    private const int MostFiles = 5;

    private readonly World _world;
    private readonly string _address;
    private readonly string _folder;

    public PictureShelf(World world, string address)
    {
        _world = world;
        _address = address;
        _folder = System.IO.Path.Combine(System.IO.Path.GetDirectoryName(System.IO.Path.GetFullPath(world.Options.AccountFile))!, "pictures");
        RefreshAddresses();
    }

    /// <summary>The servers of these players may have been somewhere else last time.</summary>
    public void RefreshAddresses()
    {
        foreach (UserBaseInfo player in _world.Accounts.All.Select(static account => account.Profile.UserBaseInfo))
        {
            player.HeadUrl = AddressOf(player.HeadImg);
        }
    }

    /// <summary>Empty for the faces that everybody can choose.</summary>
    public string AddressOf(string name) => PictureName().IsMatch(name) ? $"{_address}{Path}{name}" : "";

    /// <summary>Empty when the name is not one that this player can give.</summary>
    public string UploadAddressFor(int uid, string name) => IsOf(uid, name) ? $"{AddressOf(name)}?key={KeyOf(name)}" : "";

    /// <summary>A face of the game, or a picture of his own that has arrived.</summary>
    public bool CanWear(int uid, string name) => name.All(char.IsAsciiDigit) || (IsOf(uid, name) && File.Exists(FileOf(name)));

    /// <summary>Only then is a call's content worth reading: it is long.</summary>
    public bool Awaits(string method, string path, string? key) => method == HttpMethod.Put.Method && IsKeyOf(path[Path.Length..], key);

    public (HttpStatusCode Status, byte[] Reply) Answer(string method, string path, string? key, byte[] body)
    {
        string name = path[Path.Length..];
        if (!PictureName().IsMatch(name))
        {
            return (HttpStatusCode.NotFound, []);
        }

        try
        {
            if (method != HttpMethod.Put.Method)
            {
                return File.Exists(FileOf(name)) ? (HttpStatusCode.OK, File.ReadAllBytes(FileOf(name))) : (HttpStatusCode.NotFound, []);
            }

            if (!IsKeyOf(name, key))
            {
                return (HttpStatusCode.Forbidden, []);
            }

            if (!IsPicture(body))
            {
                return (HttpStatusCode.UnsupportedMediaType, []);
            }

            PrivateStorage.CreateFolder(_folder);
            File.WriteAllBytes(FileOf(name), body);
            DropOldest(name);
            return (HttpStatusCode.OK, []);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Exception(error);
            return (HttpStatusCode.InternalServerError, []);
        }
    }

    private bool IsKeyOf(string name, string? key) => CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(KeyOf(name)), Encoding.UTF8.GetBytes(key ?? ""));

    /// <param name="name">The latest picture of the player who may have too many now.</param>
    private void DropOldest(string name)
    {
        string owner = name.Split('_')[1];
        string? worn;
        lock (_world.Gate)
        {
            worn = int.TryParse(owner, out int uid) ? _world.Accounts.Find(uid)?.Profile.UserBaseInfo.HeadImg : null;
        }

        foreach (FileInfo old in new DirectoryInfo(_folder).EnumerateFiles($"x_{owner}_*").OrderByDescending(static file => file.LastWriteTimeUtc).Skip(MostFiles))
        {
            if (System.IO.Path.GetFileNameWithoutExtension(old.Name) != worn)
            {
                old.Delete();
            }
        }
    }

    private static bool IsOf(int uid, string name) => PictureName().IsMatch(name) && name.StartsWith($"x_{uid}_", StringComparison.Ordinal);

    private static bool IsPicture(ReadOnlySpan<byte> file) => file.StartsWith((ReadOnlySpan<byte>)[0x89, 0x50, 0x4E, 0x47]) || file.StartsWith((ReadOnlySpan<byte>)[0xFF, 0xD8, 0xFF]);

    private string FileOf(string name) => System.IO.Path.Combine(_folder, name + ".png");

    private string KeyOf(string name) => Convert.ToHexString(HMACSHA256.HashData(Encoding.UTF8.GetBytes(_world.Options.SignKey), Encoding.UTF8.GetBytes(name)));

    [GeneratedRegex(@"^x_\d{1,10}_[A-Za-z0-9_-]{1,64}\z")]
    private static partial Regex PictureName();
}
