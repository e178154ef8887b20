/*
 * Reads a request's body as UTF-8 text, holding no more than the allowed number of bytes in
 * memory.
 */
using System.Text;

namespace Amberlea.Server;

internal static class RequestBody
{
    /// <returns>Null when the body is longer than allowed.</returns>
    public static async Task<string?> ReadBodyAsync(this HttpRequest request, int limit)
    {
        // A missing length is null and compares as false, so such a body goes on to the loop,
        // which counts the bytes that really arrive.
        if (request.ContentLength > limit)
            return null;

        using var body = new MemoryStream();
        var part = new byte[16 * 1024];
        int length;
        while ((length = await request.Body.ReadAsync(part, request.HttpContext.RequestAborted)) > 0)
        {
            // Checked before the part is stored; a body of exactly the limit still passes.
            if (body.Length + length > limit)
                return null;

            await body.WriteAsync(part.AsMemory(0, length));
        }

        // The buffer can be larger than what was written, so only Length bytes are decoded.
        return Encoding.UTF8.GetString(body.GetBuffer(), 0, (int)body.Length);
    }
}
