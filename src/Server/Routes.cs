namespace Ostrel.Server;

/// <summary>Leads each path to what answers it.</summary>
internal sealed class Routes
{
    /// <summary>A long battle's record fits with room to spare.</summary>
    public const int LargestBody = 4 << 20;

    private readonly Dictionary<string, RequestDelegate> routes = [];

    public Task Answer(HttpContext context)
    {
        if (routes.TryGetValue(context.Request.Path.Value ?? "", out var answer))
            return answer(context);
        context.Response.StatusCode = StatusCodes.Status404NotFound;
        return Task.CompletedTask;
    }
}
