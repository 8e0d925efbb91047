namespace Tovan.Engine;

/// <summary>Fetches the missing files of an update, several at once. Each is checked before it is kept, so that a later try goes on where this one broke off.</summary>
public sealed class PackageDownloader
{
    private readonly PackageFile[] _files;
    private readonly IRemoteServices _remote;
    private readonly Func<PackageFile, string> _pathOf;
    private readonly Action _install;
    private readonly List<WebRequest> _running = [];
    private int _next;
    private int _doneCount;
    private long _doneBytes;

    internal PackageDownloader(PackageFile[] files, IRemoteServices remote, Func<PackageFile, string> pathOf, Action install)
    {
        _files = files;
        _remote = remote;
        _pathOf = pathOf;
        _install = install;
        TotalDownloadBytes = files.Sum(static f => f.Size);
    }

    /// <summary>File name and reason.</summary>
    public event Action<string, string>? FileFailed;

    /// <summary>All files and those done, all bytes and those here.</summary>
    public event Action<int, int, long, long>? Progressed;

    public event Action<bool>? Ended;

    /// <summary>File name and bytes.</summary>
    public event Action<string, long>? FileStarted;

    public int TotalDownloadCount => _files.Length;

    public long TotalDownloadBytes { get; }

    /// <summary>Why it failed; empty on success.</summary>
    public string Error { get; private set; } = "";

    internal int AtOnce { get; init; }

    internal int Retries { get; init; }

    internal double TimeoutSeconds { get; init; }

    /// <summary>True once all files are here, whole and in use.</summary>
    public async GameTask<bool> Run()
    {
        GameTask[] workers = [.. Enumerable.Range(0, Math.Min(AtOnce, _files.Length)).Select(_ => Work())];
        GameTask all = GameTask.WhenAll(workers);
        long told = -1;
        while (!all.IsDone)
        {
            long bytes = _doneBytes + _running.Sum(static r => r.DownloadedBytes);
            if (bytes != told)
            {
                told = bytes;
                Progressed?.Invoke(TotalDownloadCount, _doneCount, TotalDownloadBytes, Math.Min(bytes, TotalDownloadBytes));
            }

            await GameTask.NextFrame();
        }

        await all;
        if (Error.Length == 0)
        {
            _install();
            Progressed?.Invoke(TotalDownloadCount, _doneCount, TotalDownloadBytes, TotalDownloadBytes);
        }

        Ended?.Invoke(Error.Length == 0);
        return Error.Length == 0;
    }

    /// <summary>Takes one file after the other until all are taken or one has failed for good.</summary>
    private async GameTask Work()
    {
        while (_next < _files.Length && Error.Length == 0)
        {
            PackageFile file = _files[_next++];
            FileStarted?.Invoke(file.Path, file.Size);
            string reason = "";
            for (int tries = 0; tries <= Retries; tries++)
            {
                reason = await Fetch(file, tries % 2 == 0 ? _remote.GetRemoteMainURL(file.BundleName) : _remote.GetRemoteFallbackURL(file.BundleName));
                if (reason.Length == 0)
                {
                    break;
                }
            }

            if (reason.Length > 0)
            {
                Error = $"{file.Path}: {reason}";
                FileFailed?.Invoke(file.Path, reason);
                return;
            }

            _doneCount++;
            _doneBytes += file.Size;
        }
    }

    /// <summary>Gives the reason why it failed, or an empty text.</summary>
    private async GameTask<string> Fetch(PackageFile file, string address)
    {
        WebRequest request = WebRequest.Get(address);
        request.TimeoutSeconds = TimeoutSeconds;
        request.MaxBytes = file.Size;
        _running.Add(request);
        await request;
        _running.Remove(request);
        return request.IsSuccess ? await GameTask.InBackground(() => Keep(file, request.Data)) : request.Error;
    }

    private string Keep(PackageFile file, byte[] data)
    {
        if (PackageManifest.HashOf(data) != file.Hash)
        {
            return "the file is not the one that was announced";
        }

        try
        {
            SafeFile.Write(_pathOf(file), data, isOnDisk: true);
            return "";
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return error.Message;
        }
    }
}
