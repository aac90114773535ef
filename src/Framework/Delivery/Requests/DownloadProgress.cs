/*
 * Progress is a fraction, and 1 means finished.
 */
namespace Corvel.Downloads.Requests;

static class DownloadProgress
{
    public const float Max = 1;
}
