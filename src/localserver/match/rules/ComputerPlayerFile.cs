namespace Tovan.LocalServer;

/// <summary>`content/match/drivers.json`.</summary>
internal sealed record ComputerPlayerFile(CompanyRules Company, ComputerPlayer[] Drivers);
