namespace Tovan.Network;

/// <summary>Leave to use the object storage for a while, as the administration's server grants it.</summary>
public sealed record OSSResponse(int code, string msg, OSSResult? result);

public sealed record OSSResult(Credentials credentials, OssBucket oss_bucket);

/// <summary>Secrets: they must not reach a log.</summary>
public sealed record Credentials(string AccessKeySecret, string Expiration, string AccessKeyId, string SecurityToken);

public sealed record OssBucket(string region_id, string bucket_name, string endpoint, string domain);
